interface Rect {
  readonly left: number;
  readonly right: number;
  readonly top: number;
  readonly bottom: number;
}

interface MenuSpace {
  readonly width: number;
  readonly height: number;
  readonly textScale: number;
}

const margin = 16;

/** Tiles stand in rows of at most four. */
function menuHeight(actionCount: number, textScale: number): number {
  const rows = Math.ceil(actionCount / 4);
  return rows === 0 ? 0 : (36 + 20 * textScale) * rows + 12 + 9 * (rows - 1);
}

/** Puts the menu close to its bubble, with an arrow that points at the bubble's middle. */
export function chatMenuLayout(actionCount: number, bubble: Rect, page: MenuSpace) {
  const height = menuHeight(actionCount, page.textScale);
  const width = Math.min(256 * page.textScale, page.width - 2 * margin);
  const middle = (bubble.left + bubble.right) / 2;
  const left = clamp(middle - width / 2, margin, Math.max(margin, page.width - width - margin));
  const isBelow = bubble.top + (bubble.bottom - bubble.top) / 2 <= page.height / 3;
  const wanted = isBelow ? bubble.bottom + 10 : bubble.top - height - 10;
  // A bubble can be taller than the page.
  const top = clamp(wanted, margin, Math.max(margin, page.height - height - margin));
  const arrowLeft = clamp(middle, left + 16, left + width - 16) - 6;
  return { left, top, width, arrowLeft, arrowTop: isBelow ? top - 5.5 : top + height - 0.5, isBelow };
}

function clamp(value: number, least: number, most: number): number {
  return Math.min(Math.max(value, least), most);
}
