import { afterEach, expect, test, vi } from 'vitest';
import { drawVideo } from './drawVideo';

const colours = { clear: [0, 0, 0, 0], black: [0, 0, 0, 255], red: [200, 0, 0, 255] } as const;
type Colour = keyof typeof colours;

/** Canvases of one colour: that in which the video was drawn last. */
class TestCanvas {
  colour: Colour = 'clear';

  constructor(
    public width: number,
    public height: number,
  ) {}

  getContext() {
    return {
      drawImage: (video: { readonly next: () => Colour }) => {
        this.colour = video.next();
      },
      getImageData: () => ({ data: Uint8ClampedArray.from(colours[this.colour]) }),
    };
  }
}

afterEach(() => vi.useRealTimers());

test.each<[string, Colour[], Colour | null, number]>([
  ['is there at once', ['red'], 'red', 0],
  ['comes after a while', ['clear', 'clear', 'black', 'black', 'red'], 'red', 300],
  ['of a dark scene is taken soon', ['black'], 'black', 500],
  ['never comes', ['clear'], null, 5000],
])('the picture of a video %s', async (_, looks, expected, mostMillis) => {
  vi.useFakeTimers();
  vi.stubGlobal('OffscreenCanvas', TestCanvas);
  let draws = 0;
  const next = () => looks[Math.min(draws++, looks.length - 1)];
  const video = { videoWidth: 1280, videoHeight: 720, next } as unknown as HTMLVideoElement;
  const start = Date.now();
  const drawn = drawVideo(video, 640) as Promise<TestCanvas | null>;
  await vi.runAllTimersAsync();
  expect(Date.now() - start).toBeLessThanOrEqual(mostMillis);
  expect(await drawn).toEqual(expected && { width: 640, height: 360, colour: expected });
});
