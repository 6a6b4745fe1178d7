import { batch, type ReadonlySignal, signal } from '@preact/signals';
import { englishFirstTexts } from '#l10n/en';
import { firstFrameStorage } from '#platform';
import type { AppLocale } from './AppLocale';
import { lookupAppLocalizations } from './lookupAppLocalizations';
import type { FirstTexts } from './Texts';

const currentLocale = signal<AppLocale>('en');
const currentTexts = signal<FirstTexts>(englishFirstTexts);
let wantedLocale: AppLocale = 'en';

/** The one language of every text, on the screen and in notifications. */
export const shownLocale: ReadonlySignal<AppLocale> = currentLocale;

/** The texts of the shown language. Those of parts that load later are in `#l10n/later`. */
export const texts: ReadonlySignal<FirstTexts> = currentTexts;

/** Loads a language and switches to it. Rejects, and changes nothing, when it cannot be loaded. */
export async function showLocale(locale: AppLocale): Promise<void> {
  wantedLocale = locale;
  const table = await lookupAppLocalizations(locale);
  if (wantedLocale !== locale) return; // A newer choice came in between.
  batch(() => {
    currentLocale.value = locale;
    currentTexts.value = table;
  });
  if (typeof document === 'undefined') return; // Workers read texts too.
  const root = document.documentElement;
  if (root.lang !== locale) root.lang = locale; // The same one again would style the whole page anew.
  const dir = locale === 'ar' ? 'rtl' : 'ltr';
  if (root.dir !== dir) root.dir = dir;
  firstFrameStorage.set('first_frame_locale', locale);
}
