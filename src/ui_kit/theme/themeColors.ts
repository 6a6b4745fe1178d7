import type { AppColorPalette } from './AppColorPalette';
import { contrastRatio, mixColors, type Rgb, readableColor } from './colorMath';

export type Brightness = 'light' | 'dark';

/** Every colour of the app by its role; a style sheet reads the role `on-surface` as `var(--color-on-surface)`. */
export type ThemeColors = Readonly<Record<ColorRole, Rgb>>;

export type ColorRole =
  | 'background' // Behind everything.
  | 'surface' // Cards, bars.
  | 'surface-sheet' // Sheets; grouped rows stand out on it.
  | 'surface-raised' // Grouped rows, dialogs, menus.
  | 'surface-muted' // Fields, chips, tracks: fills that step back.
  | 'on-surface'
  | 'on-surface-variant' // Secondary text and icons.
  | 'outline'
  | 'outline-variant' // Hairlines.
  | 'primary'
  | 'on-primary'
  | 'primary-text' // The primary colour where it is text or an icon.
  | 'primary-container' // What is selected.
  | 'on-primary-container'
  | 'secondary'
  | 'tertiary'
  | 'tertiary-text'
  | 'error'
  | 'on-error'
  | 'error-container'
  | 'on-error-container'
  | 'inverse-surface' // Short messages, which stand out from everything.
  | 'on-inverse-surface'
  | 'inverse-primary'
  | `card-${number}` // Colours that a card can have; 0 is none.
  | `card-tint-${number}` // The same as the ground of a card with text on it.
  | `illustration-${string}` // The ground behind a card's built-in picture.
  | 'on-illustration-variant'; // Secondary text on those.

const neutrals = {
  warm: {
    light: { strongest: '#1c1917', medium: '#78716c', soft: '#d6d3d1' },
    dark: { strongest: '#e7e5e4', medium: '#a8a29e', soft: '#44403c' },
  },
  cool: {
    light: { strongest: '#1e293b', medium: '#64748b', soft: '#cbd5e1' },
    dark: { strongest: '#e2e8f0', medium: '#94a3b8', soft: '#334155' },
  },
};

const fixedCardColors = {
  light: ['#b5d8d3', '#c8d4a9', '#e8c4b0', '#a9c2d8', '#d4c8e0', '#d8d0b4', '#cadbc4', '#e0c4c4'],
  dark: ['#3d5955', '#474d34', '#5c4438', '#384a58', '#4a4358', '#524c3a', '#3f5244', '#574040'],
};

const illustrationColors: Readonly<Record<string, readonly [light: Rgb, dark: Rgb]>> = {
  food: ['#ffe4a8', '#4e321d'],
  books: ['#ffe487', '#5c4215'],
  cafe: ['#ffbc8f', '#4b3026'],
  travel: ['#47b7ec', '#17415d'],
  music: ['#ffab38', '#5a330d'],
  plants: ['#e8f6b5', '#294a22'],
  wallet: ['#cbefd3', '#214238'],
  home: ['#bde9ff', '#21465c'],
  corv_planner: ['#ffbda8', '#5b302a'],
  corv_paint: ['#b9f0f3', '#164b4e'],
  corv_errands: ['#aedfff', '#1d4b5f'],
  corv_reading: ['#e5d7ff', '#3c2f5e'],
};

/** Mixes the colours of all roles. Palettes keep their colours; text on them takes the nearest tone that can be read. */
export function themeColors(palette: AppColorPalette, brightness: Brightness): ThemeColors {
  const isDark = brightness === 'dark';
  const colors = palette[brightness];
  const tones = neutrals[palette.hasWarmNeutrals ? 'warm' : 'cool'][brightness];
  const textEnd = isDark ? '#ffffff' : '#000000';

  const background = mixColors(colors.background, isDark ? '#1a1a1e' : '#fffefc', isDark ? 0.16 : 0.08);
  const surface = mixColors(colors.surface, isDark ? '#161616' : '#f6f5f3', isDark ? 0.28 : 0.38);
  const raised = mixColors(surface, '#ffffff', isDark ? 0.045 : 0.7);
  const muted = mixColors(isDark ? raised : background, tones.medium, 0.1);
  const primaryContainer = mixColors(raised, colors.primary, isDark ? 0.2 : 0.14);
  const error = isDark ? '#f2a097' : '#b93a32';
  const errorContainer = mixColors(raised, error, isDark ? 0.18 : 0.1);

  const cardColors = [surface, ...fixedCardColors[brightness], ...colors.accents];
  const cardTints = cardColors.map((color, index) =>
    index ? mixColors(surface, color, isDark ? 0.3 : 0.42) : surface,
  );
  const sheet = isDark ? surface : mixColors(background, '#ffffff', 0.25);
  const inverse = isDark ? '#e6e9ec' : '#2b3036';
  const illustrations = Object.entries(illustrationColors).map(([id, [light, dark]]) => {
    return [`illustration-${id}`, mixColors(surface, isDark ? dark : light, isDark ? 0.72 : 0.86)] as const;
  });
  const grounds = [background, surface, sheet, raised, muted];

  return {
    background,
    surface,
    'surface-sheet': sheet,
    'surface-raised': raised,
    'surface-muted': muted,
    'on-surface': mixColors(tones.strongest, tones.strongest, 0),
    'on-surface-variant': readableColor(tones.medium, textEnd, [...grounds, ...cardTints]),
    outline: mixColors(tones.soft, tones.soft, 0),
    'outline-variant': mixColors(raised, tones.soft, isDark ? 0.6 : 0.55),
    primary: colors.primary,
    'on-primary': textOn(colors.primary),
    'primary-text': readableColor(colors.primary, textEnd, [...grounds, primaryContainer]),
    'primary-container': primaryContainer,
    'on-primary-container': readableColor(colors.primary, textEnd, [primaryContainer]),
    secondary: colors.secondary,
    tertiary: colors.tertiary,
    'tertiary-text': readableColor(colors.tertiary, textEnd, grounds),
    error: readableColor(error, textEnd, [...grounds, errorContainer]),
    'on-error': textOn(error),
    'error-container': errorContainer,
    'on-error-container': readableColor(error, textEnd, [errorContainer]),
    'inverse-surface': inverse,
    'on-inverse-surface': isDark ? '#1b1f24' : '#ffffff',
    'inverse-primary': readableColor(colors.primary, isDark ? '#000000' : '#ffffff', [inverse]),
    ...Object.fromEntries(cardColors.map((color, index) => [`card-${index}`, color])),
    ...Object.fromEntries(illustrations),
    'on-illustration-variant': readableColor(
      tones.medium,
      textEnd,
      illustrations.map(([, color]) => color),
    ),
    ...Object.fromEntries(cardTints.map((color, index) => [`card-tint-${index}`, color])),
  };
}

/** White where it can be read, else a deep tone of the ground itself. */
function textOn(ground: string): Rgb {
  if (contrastRatio('#ffffff', ground) >= 4.5) return '#ffffff';
  return readableColor(mixColors(ground, '#000000', 0.72), '#000000', [ground]);
}
