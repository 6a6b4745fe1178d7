export interface PopoverSpace {
  /** The size of the page and the parts of it that the device covers. */
  readonly width: number;
  readonly height: number;
  readonly topInset: number;
  readonly bottomInset: number;
}

interface PopoverPlace {
  readonly left: number;
  readonly width: number;
  readonly top?: number;
  readonly bottom?: number;
  readonly maxHeight: number;
}

interface Box {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** Puts a panel beside its button: below in the upper half of the page, above in the lower one, always on the page. */
export function placeAnchoredPopover(anchor: Box, width: number, maxHeight: number, space: PopoverSpace): PopoverPlace {
  const panelWidth = Math.min(width, space.width - 32);
  const minTop = Math.max(16, space.topInset + 12);
  const bottomLimit = space.height - Math.max(16, space.bottomInset + 16);
  const available = Math.max(80, bottomLimit - minTop);
  const height = Math.min(maxHeight, available);
  const belowTop = anchor.y + anchor.height + 8;
  const aboveBottom = anchor.y - 8;
  const fitsAbove = minTop <= aboveBottom - height;
  const isInUpperHalf = space.height / 2 >= anchor.y + anchor.height / 2;
  const rightmost = space.width - panelWidth - 16;
  const left = rightmost < 16 ? 16 : clamp(anchor.x + anchor.width - panelWidth, 16, rightmost);
  const horizontal = { left, width: panelWidth };

  if (bottomLimit - belowTop >= height && (isInUpperHalf || !fitsAbove)) {
    const top = clamp(belowTop, minTop, Math.max(minTop, bottomLimit - 1));
    return { ...horizontal, top, maxHeight: Math.max(1, bottomLimit - top) };
  }
  if (fitsAbove) {
    const edge = clamp(aboveBottom, minTop + 1, bottomLimit);
    return { ...horizontal, bottom: Math.max(0, space.height - edge), maxHeight: Math.max(1, edge - minTop) };
  }
  return { ...horizontal, top: minTop, maxHeight: available };
}

function clamp(value: number, min: number, max: number): number {
  return Math.min(Math.max(value, min), max);
}
