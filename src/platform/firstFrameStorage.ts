/**
 * What `public/firstFrame.js` shows at the next start, until the notes are open. A browser may have no room for it or keep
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
