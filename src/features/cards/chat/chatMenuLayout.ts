interface Rect {
  readonly left: number;
  readonly right: number;
  readonly top: number;
  readonly bottom: number;
}

interface Size {
  readonly width: number;
  readonly height: number;
}

export const chatMenuWidth = 256;
const margin = 16;

/** Tiles stand in rows of at most four. */
export function chatMenuGrid(actionCount: number): { readonly columns: number; readonly height: number } {
  const columns = Math.min(actionCount, 4);
  const rows = Math.ceil(actionCount / 4);
  return { columns, height: rows === 0 ? 0 : 56 * rows + 12 + 9 * (rows - 1) };
}

/** Puts the menu close to its bubble, with an arrow that points at the bubble's middle. */
export function chatMenuLayout(actionCount: number, bubble: Rect, page: Size) {
  const { height } = chatMenuGrid(actionCount);
  const middle = (bubble.left + bubble.right) / 2;
  const left = clamp(middle - chatMenuWidth / 2, margin, Math.max(margin, page.width - chatMenuWidth - margin));
  const isBelow = bubble.top + (bubble.bottom - bubble.top) / 2 <= page.height / 3;
  const wanted = isBelow ? bubble.bottom + 10 : bubble.top - height - 10;
  // A bubble can be taller than the page.
  const top = clamp(wanted, margin, Math.max(margin, page.height - height - margin));
  const arrowLeft = clamp(middle, left + 16, left + chatMenuWidth - 16) - 6;
  return { left, top, arrowLeft, arrowTop: isBelow ? top - 5.5 : top + height - 0.5, isBelow };
}

function clamp(value: number, least: number, most: number): number {
  return Math.min(Math.max(value, least), most);
}
