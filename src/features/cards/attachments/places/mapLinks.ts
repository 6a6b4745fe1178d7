import type { CardLocationAttachment } from '#features/cards/core';

/** A place with a position, as map apps need it. */
interface MapPoint {
  readonly latitude: number;
  readonly longitude: number;
  readonly title: string;
}

export function mapPoint({ latitude, longitude, name }: CardLocationAttachment): MapPoint | null {
  return latitude === null || longitude === null ? null : { latitude, longitude, title: name?.trim() ?? '' };
}

/** Each map app has a form of its own. */
export const mapLinks = {
  amap(point: MapPoint): string {
    const { latitude, longitude, title } = encoded(point);
    return `androidamap://viewMap?sourceApplication=corvelin&lat=${latitude}&lon=${longitude}&dev=0&poiname=${title}`;
  },
  baidu(point: MapPoint): string {
    const { latitude, longitude, title } = encoded(point);
    return `baidumap://map/marker?location=${latitude},${longitude}&title=${title}&content=${title}&src=corvelin`;
  },
  tencent(point: MapPoint): string {
    const { latitude, longitude, title } = encoded(point);
    return `qqmap://map/marker?marker=coord:${latitude},${longitude};title:${title}`;
  },
  /** For whichever map app the phone prefers. */
  geo(point: MapPoint): string {
    const { latitude, longitude, title } = encoded(point);
    return `geo:${latitude},${longitude}?q=${latitude},${longitude}(${title})`;
  },
  /** Where the system knows no `geo:`, the web address opens the same app or its page. */
  google(point: MapPoint): string {
    const { latitude, longitude } = encoded(point);
    return `https://www.google.com/maps/search/?api=1&query=${latitude},${longitude}`;
  },
};

/** A place as text that any app can take. */
export function placeAsText(place: CardLocationAttachment): string {
  const point = mapPoint(place);
  const { latitude, longitude, title } = point ? encoded(point) : {};
  const link = point && `https://maps.apple.com/?q=${title}&ll=${latitude},${longitude}`;
  return [place.name?.trim(), place.address?.trim(), link].filter(Boolean).join('\n');
}

function encoded({ latitude, longitude, title }: MapPoint) {
  return { latitude: decimal(latitude), longitude: decimal(longitude), title: encodeURIComponent(title) };
}

/** Some apps take a number without a point for something else. */
function decimal(degrees: number): string {
  return Number.isInteger(degrees) ? degrees.toFixed(1) : String(degrees);
}
