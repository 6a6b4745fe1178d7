import { expect, test, vi } from 'vitest';
import { recordStream } from './recordStream';

const mebibyte = 1024 * 1024;

/** Writes a mebibyte a second, and half of one when it stops. */
class TestRecorder extends EventTarget {
  static isTypeSupported = (type: string) => type !== 'audio/mp4';
  readonly mimeType: string;
  state = 'inactive';
  ondataavailable: ((event: { readonly data: Blob }) => void) | undefined;
  onstop: (() => void) | undefined;

  constructor(_: MediaStream, options: MediaRecorderOptions) {
    super();
    this.mimeType = options.mimeType ?? '';
  }

  start(): void {
    this.state = 'recording';
  }

  passSecond(): void {
    if (this.state === 'recording') this.write(mebibyte);
  }

  stop(): void {
    this.state = 'inactive';
    this.write(mebibyte / 2);
    this.onstop?.();
  }

  private write(size: number): void {
    this.ondataavailable?.({ data: new Blob([new Uint8Array(size)]) });
  }
}

test('a recording ends by itself before it gets too large, and is what the browser could record', async () => {
  vi.stubGlobal('MediaRecorder', TestRecorder);
  const types = ['audio/mp4', 'audio/webm'];
  const { recorder, finish } = recordStream({} as MediaStream, types, {}, 5 * mebibyte);
  for (let second = 0; second < 10; second++) (recorder as unknown as TestRecorder).passSecond();
  expect(recorder.state).toBe('inactive');
  const sound = await finish();
  expect(sound.type).toBe('audio/webm');
  expect(sound.size).toBeLessThanOrEqual(5 * mebibyte);
  expect(sound.size).toBeGreaterThan(3 * mebibyte);
});
