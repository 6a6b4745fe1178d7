import { expect, test } from 'vitest';
import { TypedText } from './TypedText';

test('each letter goes to the store at once, also while the store is busy', () => {
  const kept: string[] = [];
  const keepDraft = (text: string) => {
    kept.push(text);
    return new Promise<void>(() => {}); // The store does not answer.
  };
  const typed = new TypedText({ keepDraft, save: async () => {}, onError: () => {}, pauseMillis: 1e6 });
  for (const text of ['M', 'Mi', 'Mil']) typed.type(text);
  expect(kept).toEqual(['M', 'Mi', 'Mil']);
  typed.forget();
});

test('a text that could not be stored is kept as a draft again and stored with the next try', async () => {
  const calls: string[] = [];
  let isFull = true;
  const typed = new TypedText({
    keepDraft: async (text) => void calls.push(`keep ${text}`),
    save: async (text) => {
      if (isFull) throw new Error('The disk is full');
      calls.push(`save ${text}`);
    },
    onError: () => void calls.push('error'),
    pauseMillis: 1e6,
  });
  typed.type('Milk');
  await typed.flush();
  isFull = false;
  await typed.flush();
  expect(calls).toEqual(['keep Milk', 'keep Milk', 'error', 'save Milk']);
});
