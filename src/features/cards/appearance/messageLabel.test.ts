import { expect, test } from 'vitest';
import { CardMessageReference, newCardMessage } from '#features/cards/core';
import { messageLabel, referenceLabel } from './messageLabel';

test.each([
  ['a photo from a German phone', { contentType: 'image', content: 'Bild' }, 'Image'],
  ['a sticker', { contentType: 'image', content: 'Sticker' }, 'Sticker'],
  ['a file', { contentType: 'file', content: 'Plan.pdf' }, 'Plan.pdf'],
] as const)('%s is called the same where it stands and where it is quoted', (_, item, label) => {
  const message = newCardMessage({ threadId: 'a', type: 'media', ...item }, { micros: 1, isUtc: false });
  expect([messageLabel(message), referenceLabel(CardMessageReference.to(message))]).toEqual([label, label]);
});
