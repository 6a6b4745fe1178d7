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

test('of a long text only the newest draft waits for a busy store', async () => {
  const kept: number[] = [];
  const answers: (() => void)[] = [];
  const keepDraft = (text: string) => {
    kept.push(text.length);
    return new Promise<void>((resolve) => void answers.push(resolve));
  };
  const typed = new TypedText({ keepDraft, save: async () => {}, onError: () => {}, pauseMillis: 1e6 });
  for (const length of [50_001, 50_002, 50_003]) typed.type('a'.repeat(length));
  expect(kept).toEqual([50_001]);
  answers[0]?.();
  await expect.poll(() => kept).toEqual([50_001, 50_003]);
  typed.type('a'.repeat(50_004));
  await typed.flush();
  answers[1]?.();
  await new Promise(setImmediate);
  expect(kept).toEqual([50_001, 50_003]); // What is saved needs no draft.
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

test('an old text that fails late does not take the place of a newer one', async () => {
  const saved: string[] = [];
  const save = async (text: string) => {
    saved.push(text);
    if (text !== 'Mil') return;
    await new Promise(setImmediate);
    throw new Error('The disk is full');
  };
  const typed = new TypedText({ keepDraft: async () => {}, save, onError: () => {}, pauseMillis: 1e6 });
  typed.type('Mil');
  const first = typed.flush();
  typed.type('Milk');
  await typed.flush();
  await first;
  await typed.flush();
  expect(saved).toEqual(['Mil', 'Milk']);
});
