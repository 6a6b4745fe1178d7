import { expect, test } from 'vitest';
import { chatMenuLayout } from './chatMenuLayout';

const phone = { width: 390, height: 844, textScale: 1 };
const tall = { left: 60, right: 260, top: -200, bottom: 900 };

test.each([
  ['opens below a bubble in the upper third', { left: 60, right: 260, top: 100, bottom: 140 }, [32, 150, 154, 144.5]],
  ['opens above any other', { left: 60, right: 260, top: 600, bottom: 640 }, [32, 457, 154, 589.5]],
  ['keeps its arrow off its corners', { left: 0, right: 20, top: 600, bottom: 640 }, [16, 457, 26, 589.5]],
  ['stays on the page beside a bubble taller than that', tall, [32, 16, 154, 148.5]],
])('a menu of eight actions %s', (_, bubble, [left, top, arrowLeft, arrowTop]) => {
  expect(chatMenuLayout(8, bubble, phone)).toMatchObject({ left, top, arrowLeft, arrowTop });
});

test('a menu grows with the texts as far as the page is wide', () => {
  const bubble = { left: 60, right: 260, top: 600, bottom: 640 };
  expect(chatMenuLayout(8, bubble, { ...phone, textScale: 2 })).toMatchObject({ left: 16, width: 358, top: 417 });
});
