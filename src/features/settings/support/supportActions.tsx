import { shareContent } from '#features/cards/attachments';
import { allTexts } from '#l10n/later';
import { buildSettings } from '#platform';
import { askChoice, showFloatingSnackBar, showTransientMessage } from '#ui_kit';
import { feedbackMail } from './feedbackMail';
import { RatingDialog } from './RatingDialog';
import type { SupportServices } from './SupportServices';

/** An address takes longer to read and to write down. */
const addressMillis = 6000;

export async function sendFeedbackMail({ deviceInfo, urlLauncher }: SupportServices): Promise<void> {
  const isOpened = await urlLauncher.openInApp(feedbackMail(await deviceInfo.describe()));
  if (isOpened) return;
  const text = allTexts.value.supportNoMailApp(buildSettings.supportAddress);
  showFloatingSnackBar(text, { duration: addressMillis });
}

/** Who is content goes to where others look for apps; who is not can tell the makers why. */
export async function showRatePrompt(services: SupportServices): Promise<void> {
  const { navigator, preferences, urlLauncher } = services;
  preferences.setBoolean('rate_prompt.prompted', true);
  const rating = await navigator.push<number>((page) => <RatingDialog page={page} />, 'dialog');
  if (rating === undefined) return;
  const t = allTexts.value;
  if (rating === 5) {
    const isOpened = buildSettings.reviewPages.some((page) => urlLauncher.open(page));
    if (!isOpened) showTransientMessage(t.feedbackThanks);
    return;
  }
  const answer = await askChoice(navigator, {
    title: t.feedbackThanks,
    message: t.feedbackTellUsMore,
    choices: [{ answer: 'send', label: t.feedbackSend }],
  });
  if (answer) await sendFeedbackMail(services);
}

export function shareApp({ share }: SupportServices): Promise<void> {
  const t = allTexts.value;
  return shareContent(share, { text: t.settingsShareWithFriendsMessage(buildSettings.webSite), subject: t.appTitle });
}
