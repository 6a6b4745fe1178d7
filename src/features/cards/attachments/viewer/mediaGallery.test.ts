import { expect, test } from 'vitest';
import { CardAttachment, newCardMessage } from '#features/cards/core';
import { Time } from '#platform';
import { galleryItems, mediaDays } from './mediaGallery';

const item = (id: string, day: number, attachment: { readonly type: 'image' | 'file'; readonly fileName?: string }) =>
  newCardMessage(
    {
      ...{ id, threadId: 'card', type: 'media', contentType: attachment.type, sortIndex: -Number(id) },
      attachment: CardAttachment.fromJson(attachment),
    },
    Time.fromDate(new Date(2026, 2, day, 12)),
  );
const items = galleryItems([
  item('4', 28, { type: 'image' }),
  item('1', 29, { type: 'image' }),
  { ...item('5', 28, { type: 'image' }), attachment: null },
  item('2', 29, { type: 'file', fileName: 'Lease.PDF' }),
  item('3', 28, { type: 'file', fileName: 'notes.txt' }),
]);

test.each([
  [
    'all by day, the first on top',
    null,
    '',
    [
      ['1', '2'],
      ['3', '4'],
    ],
  ],
  ['one kind', 'image', ' ', [['1'], ['4']]],
  ['what a name has, however it is written', null, 'lease.pdf ', [['2']]],
  ['what was added on a date', null, 'mar 28', [['3', '4']]],
  ['nothing of another kind', 'image', 'pdf', []],
] as const)('the gallery shows %s', (_, kind, words, ids) => {
  expect(mediaDays(items, kind, words).map((day) => day.items.map(({ id }) => id))).toEqual(ids);
});
