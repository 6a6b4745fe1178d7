import type { KeyboardInset } from './KeyboardInset';

export class WebKeyboardInset implements KeyboardInset {
  onChange(listener: (inset: number, shift: number) => void): void {
    const view = window.visualViewport;
    const report = () => {
      if (!view || view.scale > 1.01) return; // Zoomed in, the visible part is small for another reason.
      const inset = Math.max(0, document.documentElement.clientHeight - view.height);
      listener(inset, inset > 0 ? view.offsetTop : 0);
    };
    view?.addEventListener('resize', report);
    view?.addEventListener('scroll', report);
  }
}
