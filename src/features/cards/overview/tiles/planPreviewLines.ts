import type { CardMessage } from '#features/cards/core';
import { previewText } from './previewText';

export interface PreviewLimits {
  readonly items: number;
  readonly lines: number;
  readonly linesPerItem: number;
}

interface PreviewLine {
  readonly item: CardMessage;
  /** The text is cut behind these. */
  readonly lines: number;
}

/** Deals the lines of a preview out to its items. `lineLength` is the room for text in letters of usual width. */
export function planPreviewLines(
  items: readonly CardMessage[],
  limits: PreviewLimits,
  lineLength: number,
): readonly PreviewLine[] {
  const plan: PreviewLine[] = [];
  let left = limits.lines;
  for (const item of items.slice(0, limits.items)) {
    if (left < 1) break;
    const needed = Math.min(limits.linesPerItem, countLines(previewText(item.content), lineLength));
    plan.push({ item, lines: needed > left ? left : limits.linesPerItem });
    left -= needed;
  }
  return plan;
}

/** An estimate: a line more or less in a preview does not show, and laying out every text would be slow. */
function countLines(text: string, lineLength: number): number {
  let lines = 0;
  for (const paragraph of text.split(/\n\s*/)) {
    const wide = paragraph.match(/[\u1100-\u11ff\u2e80-\ua4cf\uac00-\ud7af\uf900-\ufaff\uff00-\uff60]/g)?.length ?? 0;
    lines += Math.max(1, Math.ceil((paragraph.length + wide) / lineLength));
  }
  return lines;
}
