import { texts } from '#l10n';
import type { Navigator } from '../pages/Navigator';
import { Sheet } from '../sheets/Sheet';
import { CardColorPicker } from './CardColorPicker';

/** Lets the user choose a card's colour in a sheet. Undefined when the sheet was closed without a choice. */
export function pickCardColor(navigator: Navigator, selected: number): Promise<number | undefined> {
  return navigator.push<number>((page) => {
    return (
      <Sheet title={texts.value.chooseAColor} onClose={() => page.close()}>
        <CardColorPicker selected={selected} onSelect={page.close} />
      </Sheet>
    );
  }, 'sheet');
}
