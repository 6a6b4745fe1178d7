import type { Rgb } from './colorMath';

/** The colours that a palette brings for one brightness; everything else is mixed from them. */
interface PaletteColors {
  readonly primary: Rgb;
  readonly secondary: Rgb;
  readonly tertiary: Rgb;
  readonly background: Rgb;
  readonly surface: Rgb;
  /** The card colours 9, 10 and 11. */
  readonly accents: readonly Rgb[];
}

export interface AppColorPalette {
  /** The stored form. */
  readonly id: string;
  readonly hasWarmNeutrals: boolean;
  readonly light: PaletteColors;
  readonly dark: PaletteColors;
}

// Light, then dark: primary, secondary, tertiary, background, surface, three accents.
const table = `
fresh_teal    cool  5B9E97 8C9BAA C4967A EFF5F3 F9FCFB A0D0C8 B4C8D4 DCC0A8  8EC5BD A8B5C2 DEB49C 141A1E 1C2226 2C4844 344450 504034
indigo        cool  8982BE A0A5B8 CF8A95 F3F1F7 FAF9FD C0BCE0 C0C4D4 DCB0BC  AEA8D8 BFC3D2 E0A8B2 151620 1E2030 383458 383C50 503844
warm_slate    warm  9A8778 B0A598 C27856 F5F1EB FCF9F5 CCC0B0 D8CCB8 D8AC90  BFAFA0 CCC2B6 DA9A78 1A1816 262321 403830 484038 503828
ocean_blue    cool  5E80B2 8B95A4 C89B72 EFF2F7 F8FAFD ACC0DC BCC0D0 DCC8A0  8AAAD0 ACB4C0 DEB892 13161C 1C1F28 303C50 383C48 504428
sage_green    warm  72965E 95978E CB8E6A F1F5EC F9FBF6 B8D0A8 C8C8BC D8B8A0  9ABE86 B1B3AB DEAC8C 141A16 1B211C 384830 3C4038 503C2C
obsidian_gold warm  B58548 8A847C A87B7B F6F1E8 FCF8F2 D8C898 C8C0B4 D0B0B0  D4AD6E A8A29C C49A9A 14120F 1E1B18 484028 403C34 483434
chestnut      warm  E89858 BEAA98 B85830 F8F0E4 FCF6EE F79B5D F6E1D0 DEB0A0  F0B478 D4C0AE D07850 1A1510 221E18 5C4028 484034 4C2820
rose_pink     warm  F3A0B4 BEACB0 E4BAA8 FAF0EE FDF6F4 F3A0B4 F8EDE7 F8D7C8  F5BAC8 D4C4C8 F0D0C0 1C1416 261E22 583844 403C3A 504038
mint          cool  77D0CA B7DDAC D8D098 EFF6EE F5FAF4 77D0CA B7DDAC F7F0BC  90DCD6 CCE8C0 E4DEB0 121A16 1A2420 2C4C48 384C30 484830
frost_blue    cool  315474 A0AEB8 E8C8A0 ECF0F6 F2F7FC C9E6F4 FEE9CE B0C4D8  6890B8 BCC8D0 F0DAB8 101418 181E26 2C4058 504430 243448
aurora_glass  cool  4F9EAD B28EA1 C6A15F EDF5F4 FAFCFB A8D5D2 D9B8C6 E4CF9D  86D2DA D0AFC0 E0C080 10191B 172224 2C4C50 4A3644 54482C
graphite_rose cool  5F6F7A B0808E 7BA58D F1F2F1 FAFAF8 B9C4C8 D8B4BE B8D0C0  98A8B2 D0A4B0 A0C6AE 121417 1B1E22 344048 503842 304838
copper_cyan   warm  B46B55 4F9AA0 8A8EA8 F5EFEA FCF8F4 E0B39E A8D0D0 C4C6DC  D69478 7FC6CA B0B4D0 191411 221C18 543428 28484A 3A3C50
salt_lime     cool  7E9A61 6E9AA6 C2A36A F1F5EF FAFCF8 C8DCAE B8D6DC E0CC96  A8C884 98C2CC DCC286 111914 18211B 384C2C 2C4850 50442A`;

export const AppColorPalette = {
  /** In the order in which the user sees them; the first one is the default. */
  all: table.trim().split('\n').map(readRow),

  parse(id: string | null): AppColorPalette {
    const [first] = AppColorPalette.all;
    const palette = AppColorPalette.all.find((candidate) => candidate.id === id) ?? first;
    if (!palette) throw new Error('There is no palette');
    return palette;
  },
};

function readRow(row: string): AppColorPalette {
  const [id = '', neutrals, ...colors] = row.split(/ +/);
  return {
    id,
    hasWarmNeutrals: neutrals === 'warm',
    light: readColors(colors.slice(0, 8)),
    dark: readColors(colors.slice(8)),
  };
}

function readColors(hex: readonly string[]): PaletteColors {
  const [primary, secondary, tertiary, background, surface, ...accents] = hex.map((digits): Rgb => `#${digits}`);
  if (!(primary && secondary && tertiary && background && surface)) throw new Error('A palette lacks a colour');
  return { primary, secondary, tertiary, background, surface, accents };
}
