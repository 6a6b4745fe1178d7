import { allTexts } from '#l10n/later';
import { type AskForTap, type SaveFile, type Share, WebSaveFile, WebShare } from '#platform';
import { askChoice, type Navigator } from '#ui_kit';

/** How files and texts leave the app. */
export function waysOut(navigator: Navigator): { readonly saveFile: SaveFile; readonly share: Share } {
  const askForTap: AskForTap = async (purpose) => {
    const { fileReady: title, commonShare: share, commonSave: save } = allTexts.value;
    const choices = [{ answer: true, label: { share, save }[purpose] }];
    return (await askChoice(navigator, { title, choices })) ?? false;
  };
  return { saveFile: new WebSaveFile(askForTap), share: new WebShare(askForTap) };
}
