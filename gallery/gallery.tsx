import './gallery.css';
import { type ComponentChild, render } from 'preact';
import { type AppLocale, showLocale } from '#l10n';
import { Navigator, NavigatorView } from '#ui_kit';
import { AppColorPalette, type AppThemePreference, applyTheme } from '#ui_kit/theme';
import { buttonExamples } from './buttonExamples';
import { controlExamples } from './controlExamples';
import { listExamples } from './listExamples';
import { overlayExamples } from './overlayExamples';
import { pickerExamples } from './pickerExamples';
import { reminderExamples } from './reminderExamples';
import { rowExamples } from './rowExamples';
import { smallExamples } from './smallExamples';

/** One component in the states in which it is judged. */
export type Examples = Readonly<Record<string, () => ComponentChild>>;

const navigator = new Navigator();
const sections: Readonly<Record<string, Examples>> = {
  buttons: buttonExamples,
  controls: controlExamples,
  rows: rowExamples,
  lists: listExamples(navigator),
  pickers: pickerExamples(navigator),
  reminders: reminderExamples(navigator),
  small: smallExamples,
  overlays: overlayExamples(navigator),
};

// The address chooses what is shown: ?section=rows&theme=dark&palette=rose_pink&locale=ar&text=20
const choice = new URLSearchParams(location.search);
const palette = AppColorPalette.parse(choice.get('palette'));
applyTheme(palette, (choice.get('theme') ?? 'light') as AppThemePreference);
document.documentElement.style.fontSize = `${choice.get('text') ?? 16}px`;
await showLocale((choice.get('locale') ?? 'en') as AppLocale);

const shown = Object.entries(sections).filter(([name]) => name === (choice.get('section') ?? name));
const root = document.getElementById('gallery');
void navigator.push(() => (
  <main class="gallery">
    {shown.map(([name, examples]) => (
      <Section key={name} name={name} examples={examples} />
    ))}
  </main>
));
if (root) render(<NavigatorView navigator={navigator} />, root);

function Section({ name, examples }: { readonly name: string; readonly examples: Examples }) {
  return (
    <section class="gallery-section">
      <h1 class="text-headline">{name}</h1>
      {Object.entries(examples).map(([title, Example]) => (
        <div key={title} class="gallery-example">
          <h2 class="text-label text-secondary">{title}</h2>
          <Example />
        </div>
      ))}
    </section>
  );
}
