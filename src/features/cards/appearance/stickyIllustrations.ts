import type { PictureVariant } from './PictureVariant';

/** The part of a picture that stays in sight when it is cut: a corner of the lower edge, or its middle. */
type Anchor = 'left' | 'center' | 'right';

const anchors: Readonly<Record<string, Anchor>> = {
  food: 'right',
  books: 'right',
  cafe: 'left',
  travel: 'right',
  music: 'right',
  plants: 'right',
  wallet: 'left',
  home: 'right',
  corv_planner: 'left',
  corv_paint: 'right',
  corv_errands: 'center',
  corv_reading: 'right',
};

const folder = '/assets/images/sticky_backgrounds';
const builtinReference = /^builtin:(?:chat|sticky)_background:(.*)$/s;

/** The built-in pictures in the order in which they are offered. */
export const stickyIllustrationIds: readonly string[] = Object.keys(anchors);

/** The id of a picture that exists, or null: cards can name pictures of other versions. */
export function normalizeStickyIllustrationId(id: string | null): string | null {
  const trimmed = id?.trim() ?? '';
  return Object.hasOwn(anchors, trimmed) ? trimmed : null;
}

/** The id in a stored background that names a built-in picture instead of a file. */
export function builtinBackgroundIdOf(reference: string | null): string | null {
  return builtinReference.exec(reference?.trim() ?? '')?.[1]?.trim() || null;
}

export function stickyBackgroundAssetPath(id: string, variant: PictureVariant): string {
  return `${folder}/${variant === 'card' ? 'small/' : ''}${id}.webp`;
}

/** Only the crow has room for a wide picture. */
export function stickyBackgroundWideAssetPath(id: string): string | undefined {
  return id.startsWith('corv_') ? `${folder}/wide/${id}.webp` : undefined;
}

export function stickyIllustrationAnchor(id: string): Anchor {
  return anchors[id] ?? 'center';
}
