/**
 * `mood` is a class that the drawing may answer to, `frame` the part of the drawing to show when it is not all of it.
 * @typedef {{ source: string, target: string, width: number, height: number, quality?: number, mood?: string,
 *   frame?: string }} Picture
 */

const notes = ['food', 'books', 'cafe', 'travel', 'music', 'plants', 'wallet', 'home'];
const crows = { corv_planner: 0, corv_paint: -360, corv_errands: -180, corv_reading: -360 };

/** @type {readonly Picture[]} */
export const pictures = [
  icon('icons/app.svg', 512),
  icon('icons/app-192.png', 192),
  icon('icons/app-512.png', 512),
  icon('icons/app-maskable-512.png', 512, 'maskable'),
  icon('icons/app-180.png', 180, 'uncut'),
  icon('icons/favicon-48.png', 48),
  icon('assets/app_icon/app_icon.png', 228, 'uncut'),
  ...[...notes, ...Object.keys(crows)].map((id) => ({
    ...image(`notes/${id}.svg`, `sticky_backgrounds/${id}.webp`),
    width: 1080,
    height: 2300, // As tall as today's phones, so that none of them cuts off a side.
    quality: 0.6,
    frame: '0 -140 1080 2300',
  })),
  ...[...notes, ...Object.keys(crows)].map((id) => ({
    ...image(`notes/${id}.svg`, `sticky_backgrounds/small/${id}.webp`),
    width: 540,
    height: 1080,
    quality: 0.6,
  })),
  ...Object.entries(crows).map(([id, left]) => ({
    ...image(`notes/${id}.svg`, `sticky_backgrounds/wide/${id}.webp`),
    width: 1280,
    height: 960,
    quality: 0.6,
    frame: `${left} 1080 1440 1080`,
  })),
  ...['notes', 'chats'].flatMap((view) =>
    ['', '_dark'].map((dark) => ({
      ...image(`empty_${view}.svg`, `empty_${view}_illustration${dark}.jpg`),
      width: 960,
      height: 570,
      quality: 0.8,
      mood: dark && 'dark',
    })),
  ),
  ...['notes', 'days', 'nest'].map((slide) => ({
    ...image(`welcome/${slide}.svg`, `welcome/${slide}.webp`),
    width: 1080,
    height: 2160,
    quality: 0.7,
  })),
  ...['receipt', 'whiteboard', 'travel', 'map'].map((photo) => ({
    ...image(`starter/${photo}.svg`, `starter_attachment_${photo}.jpg`),
    width: 1200,
    height: 900,
    quality: 0.72,
  })),
];

/** @returns {Picture} */
function icon(/** @type {string} */ target, /** @type {number} */ size, mood = '') {
  return { source: 'icon.svg', target, width: size, height: size, mood };
}

function image(/** @type {string} */ source, /** @type {string} */ name) {
  return { source, target: `assets/images/${name}` };
}
