import icon from 'icon:ic:outline-ios-share';
import { allTexts } from '#l10n/later';
import { type Navigator, showNotice } from '#ui_kit';

/** A tab of an iPhone has no notifications, and no setting for them. */
export function showHomeScreenHelp(navigator: Navigator): Promise<void> {
  const t = allTexts.value;
  const message = t.remindersFromHomeScreenHelp(t.settingsLabel, t.backupAndExport);
  return showNotice(navigator, { icon, title: t.remindersFromHomeScreen, message });
}
