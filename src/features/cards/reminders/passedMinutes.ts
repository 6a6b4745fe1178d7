import { type ReadonlySignal, signal } from '@preact/signals';
import { callAt, minuteMillis } from '#platform';

let cancel = () => {};

/** Rises with each minute of the clock while anything on the screen follows it. */
export const passedMinutes: ReadonlySignal<number> = signal(0, {
  watched() {
    const wait = () => {
      cancel = callAt((Math.floor(Date.now() / minuteMillis) + 1) * minuteMillis, () => {
        this.value++;
        wait();
      });
    };
    wait();
  },
  unwatched: () => cancel(),
});
