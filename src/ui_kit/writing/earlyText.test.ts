import { expect, test, vi } from 'vitest';
import { earlyText } from './earlyText';

test('what was typed before there was a card waits on when the card cannot store it', async () => {
  vi.stubGlobal('localStorage', { setItem: () => {} });
  earlyText.keep('Call Ana');
  const passed = earlyText.pass(async () => {
    earlyText.keep('and Ben');
    throw new Error('The device is full');
  });
  await expect(passed).rejects.toThrow();
  expect(earlyText.waiting).toBe('Call Ana\nand Ben');
  vi.unstubAllGlobals();
});
