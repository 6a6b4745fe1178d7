import type { KeyboardInset } from './KeyboardInset';

export class WebKeyboardInset implements KeyboardInset {
  onChange(listener: (inset: number) => void): void {
    const view = window.visualViewport;
    const report = () => {
      if (!view || view.scale > 1.01) return; // Zoomed in, the visible part is small for another reason.
      listener(Math.max(0, document.documentElement.clientHeight - view.height - view.offsetTop));
    };
    view?.addEventListener('resize', report);
    view?.addEventListener('scroll', report);
  }
}
