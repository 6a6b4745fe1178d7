import icon from 'icon:ic:outline-ios-share';
import { allTexts } from '#l10n/later';
import { isOnHomeScreen } from '#platform';
import { type Navigator, showNotice } from '#ui_kit';

/** In a tab of an iPhone, whoever writes before that loses the notes: the app on the home screen begins without them. */
export async function showHomeScreenNotice(navigator: Navigator): Promise<void> {
  if (isOnHomeScreen() !== false) return;
  const { homeScreenFirst: title, homeScreenFirstHint: message } = allTexts.value;
  await showNotice(navigator, { icon, title, message });
}
