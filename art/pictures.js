/**
 * `mood` is a class that the drawing may answer to.
 * @typedef {{ source: string, target: string, width: number, height: number, quality?: number, mood?: string }} Picture
 */

const notes = ['food', 'books', 'cafe', 'plants', 'corv_reading'];

/** @type {readonly Picture[]} */
export const pictures = [
  icon('icons/app.svg', 512),
  icon('icons/app-192.png', 192),
  icon('icons/app-512.png', 512),
  icon('icons/app-maskable-512.png', 512, 'maskable'),
  icon('icons/app-180.png', 180, 'uncut'),
  icon('icons/favicon-48.png', 48),
  icon('assets/app_icon/app_icon.png', 228, 'uncut'),
  ...notes.map((id) => picture(`notes/${id}.svg`, `sticky_backgrounds/${id}.webp`, 1080, 2160, 0.6)),
];

/** @returns {Picture} */
function icon(/** @type {string} */ target, /** @type {number} */ size, mood = '') {
  return { source: 'icon.svg', target, width: size, height: size, mood };
}

/** @returns {Picture} */
function picture(
  /** @type {string} */ source,
  /** @type {string} */ name,
  /** @type {number} */ width,
  /** @type {number} */ height,
  /** @type {number} */ quality,
) {
  return { source, target: `assets/images/${name}`, width, height, quality };
}
