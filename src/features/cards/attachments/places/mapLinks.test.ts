import { expect, test } from 'vitest';
import type { CardLocationAttachment } from '#features/cards/core';
import { mapLinks, mapPoint, placeAsText } from './mapLinks';

const tower = { latitude: 31.2304, longitude: 121.4737, title: 'Shanghai Tower' };
const nameless = { latitude: 30, longitude: 1e-7, title: '' };

test.each([
  [
    mapLinks.amap(tower),
    'androidamap://viewMap?sourceApplication=corvelin&lat=31.2304&lon=121.4737&dev=0&poiname=Shanghai%20Tower',
  ],
  [mapLinks.amap(nameless), 'androidamap://viewMap?sourceApplication=corvelin&lat=30.0&lon=1e-7&dev=0&poiname='],
  [
    mapLinks.baidu(tower),
    'baidumap://map/marker?location=31.2304,121.4737&title=Shanghai%20Tower&content=Shanghai%20Tower&src=corvelin',
  ],
  [mapLinks.tencent(nameless), 'qqmap://map/marker?marker=coord:30.0,1e-7;title:'],
  [mapLinks.geo(tower), 'geo:31.2304,121.4737?q=31.2304,121.4737(Shanghai%20Tower)'],
  [mapLinks.geo(nameless), 'geo:30.0,1e-7?q=30.0,1e-7()'],
])('a map app gets %s', (link, expected) => {
  expect(link).toBe(expected);
});

const cafe: CardLocationAttachment = {
  type: 'location',
  latitude: 48.85,
  longitude: 2,
  name: ' Café & Bar ',
  address: null,
  snapshotPath: null,
};

test.each([
  ['with a name', cafe, 'Café & Bar\nhttps://maps.apple.com/?q=Caf%C3%A9%20%26%20Bar&ll=48.85,2.0'],
  ['without a name', { ...cafe, name: null }, 'https://maps.apple.com/?q=&ll=48.85,2.0'],
  ['without a position', { ...cafe, longitude: null, address: 'Rue 1' }, 'Café & Bar\nRue 1'],
])('a place %s is shared as text', (_, place, text) => {
  expect(placeAsText(place)).toBe(text);
  expect(mapPoint(place) === null).toBe(place.longitude === null);
});
