import { signal } from '@preact/signals';
import type { Lifecycle } from './Lifecycle';

export class WebLifecycle implements Lifecycle {
  readonly isInForeground = signal(document.visibilityState === 'visible');

  constructor() {
    const follow = () => {
      this.isInForeground.value = document.visibilityState === 'visible';
    };
    document.addEventListener('visibilitychange', follow);
    window.addEventListener('pageshow', follow);
    // A page that is closed while visible hears only this.
    window.addEventListener('pagehide', () => {
      this.isInForeground.value = false;
    });
  }
}
