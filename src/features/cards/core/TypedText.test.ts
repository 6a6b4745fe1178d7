import { expect, test } from 'vitest';
import { TypedText } from './TypedText';

/** A store that does one thing after the other, each when it is told to go on. */
function slowStore() {
  const calls: string[] = [];
  const waiting: (() => void)[] = [];
  const call = (name: string) => (text: string) => {
    calls.push(`${name} ${text}`);
    return new Promise<void>((resolve) => waiting.push(resolve));
  };
  const goOn = async () => {
    waiting.shift()?.();
    await new Promise((resolve) => setTimeout(resolve));
  };
  const typed = new TypedText({ keepDraft: call('keep'), save: call('save'), onError: () => {}, pauseMillis: 1e6 });
  return { calls, goOn, typed };
}

test('a busy store gets the newest draft alone, and none that is older than a change', async () => {
  const { calls, goOn, typed } = slowStore();
  for (const text of ['M', 'Mi', 'Mil']) typed.type(text);
  expect(calls).toEqual(['keep M']);
  await goOn();
  expect(calls).toEqual(['keep M', 'keep Mil']);
  typed.type('Milk');
  void typed.flush();
  await goOn();
  await goOn();
  expect(calls).toEqual(['keep M', 'keep Mil', 'save Milk']);
  typed.type('Milk!');
  expect(calls.at(-1)).toBe('keep Milk!');
});
