/**
 * What `firstFrame.js` shows at the next start, until the notes are open. A browser may have no room for it or keep
 * nothing at all; that frame then shows less.
 */
export const firstFrameStorage = {
  get(key: string): string | null {
    try {
      return localStorage.getItem(key);
    } catch {
      return null;
    }
  },

  set(key: string, value: string): void {
    try {
      localStorage.setItem(key, value);
    } catch (error) {
      console.warn('The next start shows less at first:', error);
    }
  },

  remove(key: string): void {
    try {
      localStorage.removeItem(key);
    } catch {
      // Then there is nothing to remove.
    }
  },
};

/** An element as it can be kept there. Written as attributes, styles would be refused by the page's security policy. */
export function firstFrameMarkup(copy: Element): string {
  for (const styled of [copy, ...copy.querySelectorAll('[style]')]) {
    const style = styled.getAttribute('style');
    if (style) styled.setAttribute('data-style', style);
    styled.removeAttribute('style');
  }
  return copy.outerHTML;
}
