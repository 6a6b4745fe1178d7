import { type ShownTexts, texts } from '#l10n';

type ColorText = Extract<keyof ShownTexts, `color${string}`>;

/** Strong colours, the softer ones of groups, then the pale ones of cards and bubbles. */
const known: readonly (readonly [name: ColorText, color: number])[] = [
  ['colorWhite', 0xffffff],
  ['colorGray', 0x9a9a9a],
  ['colorGray', 0xe0e0e0],
  ['colorBlack', 0x181818],
  ['colorBrown', 0x84583c],
  ['colorRed', 0xd83a2e],
  ['colorOrange', 0xf08a30],
  ['colorYellow', 0xf6d53c],
  ['colorYellow', 0xf4ecc0],
  ['colorGreen', 0x4ca64e],
  ['colorGreen', 0xbfe6a6],
  ['colorTurquoise', 0x2aa39c],
  ['colorBlue', 0x2f74d0],
  ['colorPurple', 0x7d52c0],
  ['colorPink', 0xea5a98],
  ['colorTurquoise', 0x5b9e97],
  ['colorPurple', 0x8982be],
  ['colorSand', 0x9a8778],
  ['colorBlue', 0x5e80b2],
  ['colorGreen', 0x72965e],
  ['colorBrown', 0xb58548],
  ['colorOrange', 0xe89858],
  ['colorPink', 0xf3a0b4],
  ['colorMint', 0xb5d8d3],
  ['colorOlive', 0xc8d4a9],
  ['colorPeach', 0xe8c4b0],
  ['colorSky', 0xa9c2d8],
  ['colorLavender', 0xd4c8e0],
  ['colorSand', 0xd8d0b4],
  ['colorSage', 0xcadbc4],
  ['colorRose', 0xe0c4c4],
  ['colorRose', 0xf7e8e8],
  ['colorMint', 0xe8f5e9],
  ['colorPeach', 0xf3dec1],
  ['colorPeach', 0xfff3e0],
  ['colorSky', 0xc5e2f0],
  ['colorSky', 0xe6f0fa],
  ['colorLavender', 0xe2d6f0],
  ['colorLavender', 0xf3e5f5],
];

/** What a colour is called, for those who do not see it. Its form is 0xRRGGBB; what stands before that is left out. */
export function colorName(color: number): string {
  const distances = known.map(([, other]) => distance(color, other));
  return texts.value[known[distances.indexOf(Math.min(...distances))]?.[0] ?? 'colorGray'];
}

/** Names for the choices of one list: what is called like one before it gets a number. */
export function colorNames(colors: readonly number[]): readonly string[] {
  const names = colors.map(colorName);
  return names.map((name, index) => {
    const earlier = names.slice(0, index).filter((other) => other === name).length;
    return earlier ? `${name} ${earlier + 1}` : name;
  });
}

/** Eyes tell shades of green best, and shades of red worst. */
function distance(one: number, other: number): number {
  const part = (shift: number) => ((one >> shift) & 0xff) - ((other >> shift) & 0xff);
  return Math.hypot(1.4 * part(16), 2 * part(8), 1.7 * part(0));
}
