interface Point {
  readonly x: number;
  readonly y: number;
}

interface Size {
  readonly width: number;
  readonly height: number;
}

interface MenuPlace {
  readonly left: number;
  readonly top: number;
  readonly transformOrigin: 'left top' | 'right top';
}

/** A menu at the pointer opens towards the middle of the page; one under a button ends where the button ends. */
export function placePopupMenu(at: Point | DOMRect, menu: Size, page: Size): MenuPlace {
  const isButton = 'width' in at;
  const corner = isButton ? { x: at.x + at.width, y: at.y + at.height + 6 } : { x: at.x, y: at.y + 2 };
  const opensLeft = isButton || at.x > page.width / 2;
  const x = opensLeft ? corner.x - menu.width : corner.x;
  return {
    left: within(x, page.width - menu.width - 16),
    top: within(corner.y, page.height - menu.height - 16),
    transformOrigin: opensLeft ? 'right top' : 'left top',
  };
}

/** Keeps 16 px to both edges; where there is no room for that, to the first one. */
function within(value: number, max: number): number {
  return Math.max(16, Math.min(value, max));
}
