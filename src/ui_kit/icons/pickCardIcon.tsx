import { allTexts } from '#l10n/later';
import { type Navigator, prepareOnce, Sheet } from '#ui_kit';
import type { CustomEmojis } from './CustomEmojis';

/** Lets the user choose a card's icon. Gives its key; undefined when the sheet was closed without a choice. */
export async function pickCardIcon(
  navigator: Navigator,
  iconKey: string,
  customEmojis?: CustomEmojis,
): Promise<string | undefined> {
  const prepared = await prepareOnce(() => import('./CardIconPicker'));
  if (!prepared) return undefined;
  const { CardIconPicker } = prepared;
  return navigator.push<string>((page) => {
    return (
      <Sheet label={allTexts.value.iconPickerIconsTab} isTall onClose={() => page.close()}>
        <CardIconPicker iconKey={iconKey} customEmojis={customEmojis} onSelect={page.close} />
      </Sheet>
    );
  }, 'sheet');
}
