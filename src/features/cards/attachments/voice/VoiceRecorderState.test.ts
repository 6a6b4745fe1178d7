import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Clock, KeptRecordings, Recorder, RecordingOptions } from '#platform';
import type { Unsent } from '../adding/Unsent';
import { VoiceRecorderState } from './VoiceRecorderState';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const clock: Clock = {
  nowMicros: () => Date.now() * 1000,
  now: () => ({ micros: Date.now() * 1000, isUtc: false }),
};

/** Hears each of these levels once, then silence. */
function recorder(decibels: readonly number[] = []): Recorder & { options?: RecordingOptions } {
  const heard = [...decibels];
  return {
    async start(options) {
      this.options = options;
      return { level: () => heard.shift() ?? -90, finish: async () => new Blob(['sound'], { type: 'audio/mp4' }) };
    },
  };
}

const target = { threadId: 'chat', author: 'sender' } as const;

/** Keeps nothing but tells, for each recording, what stands on the device: its pieces, or null once it ended. */
function device(hasRoom = true): KeptRecordings<Unsent> & { readonly stored: (string[] | null)[] } {
  const stored: (string[] | null)[] = [];
  return {
    stored,
    begin() {
      const place = stored.push([]) - 1;
      return {
        keep: (_, { durationMs }) => void stored[place]?.push(`until ${durationMs}`),
        hasAll: async () => hasRoom,
        end: async () => {
          stored[place] = null;
        },
      };
    },
    list: async () => [],
    remove: async () => {},
  };
}

function record(microphone: Recorder, kept = device()): VoiceRecorderState {
  return new VoiceRecorderState(microphone, clock, kept, target);
}

test('what is recorded stays on the device until it was sent, and no longer than it is wanted', async () => {
  const [microphone, kept] = [recorder(), device()];
  const state = record(microphone, kept);
  await state.start();
  for (const _ of [1, 2]) {
    vi.advanceTimersByTime(1000);
    microphone.options?.onPiece(new Blob(['sound']));
  }
  expect(kept.stored).toEqual([['until 1000', 'until 2000']]);
  const recording = await state.finish();
  state.close();
  expect(kept.stored, 'nobody has sent it yet').toEqual([['until 1000', 'until 2000']]);
  await recording?.keeper.end();
  await state.start();
  microphone.options?.onPiece(new Blob(['sound']));
  state.close();
  expect(kept.stored).toEqual([null, null]);
});

test.each([true, false])('whoever records learns at once whether the device has room: %s', async (hasRoom) => {
  const microphone = recorder();
  const state = record(microphone, device(hasRoom));
  await state.start();
  microphone.options?.onPiece(new Blob(['sound']));
  await vi.advanceTimersByTimeAsync(0);
  expect(state.hasNoRoom.value).toBe(!hasRoom);
});

test('a double tap on the microphone sends nothing', async () => {
  const state = record(recorder());
  await state.start();
  vi.advanceTimersByTime(800);
  expect(state.canSend.value).toBe(false);
  vi.advanceTimersByTime(200);
  expect(state.canSend.value).toBe(true);
});

test('a recording tells its length and how loud it was', async () => {
  const state = record(recorder([-24, 0, 12, -48, Number.NEGATIVE_INFINITY]));
  await state.start();
  vi.advanceTimersByTime(850);
  const recording = await state.finish();
  expect(recording).toMatchObject({ durationMs: 800, waveform: [0.5, 1, 1, 0.08, 0.08] });
  expect(recording?.file.type).toBe('audio/mp4');
});

test('what is too short is no voice note, and another one can be recorded', async () => {
  const state = record(recorder());
  await state.start();
  vi.advanceTimersByTime(300);
  expect(await state.finish()).toBeNull();
  expect(state.failure.value).toBe('tooShort');
  expect(state.canRestart.value).toBe(true);
  await state.start();
  expect(state.canFinish.value).toBe(true);
});

test('another recording counts its time, also when the one before ended without a microphone', async () => {
  const microphone = recorder();
  const state = record(microphone);
  await state.start();
  microphone.options?.onInterrupted(true);
  vi.advanceTimersByTime(1000);
  expect(await state.finish()).toBeNull();
  await state.start();
  vi.advanceTimersByTime(1000);
  expect((await state.finish())?.durationMs).toBe(1000);
});

test('time without a microphone does not count, and a full recording is kept', async () => {
  const microphone = recorder();
  const state = record(microphone);
  await state.start();
  vi.advanceTimersByTime(1000);
  microphone.options?.onInterrupted(true);
  vi.advanceTimersByTime(60_000);
  microphone.options?.onInterrupted(false);
  vi.advanceTimersByTime(1000);
  microphone.options?.onEnded();
  vi.advanceTimersByTime(60_000);
  expect(state.isFull.value).toBe(true);
  expect((await state.finish())?.durationMs).toBe(2000);
});

test('the newest 42 levels are kept', async () => {
  const decibels = Array.from({ length: 50 }, (_, index) => index - 49);
  const state = record(recorder(decibels));
  await state.start();
  vi.advanceTimersByTime(160 * 50);
  expect(state.levels.value).toHaveLength(42);
  expect(state.levels.value[0]).toBeCloseTo(7 / 48);
  expect(state.levels.value.at(-1)).toBe(1);
});
