import type { ReadonlySignal } from '@preact/signals';
import { useEffect, useState } from 'preact/hooks';
import { findItem } from '#app/launch';
import { type BackupEngine, CardsBackupService } from '#features/cards/backup';
import { openChat, ThreadChatPageState } from '#features/cards/chat';
import type { CardThread } from '#features/cards/core';
import { LinkPreviewService } from '#features/cards/links';
import { type CardSearchMatch, findCardElement } from '#features/cards/overview';
import type { ReminderTarget } from '#features/cards/reminders';
import {
  openFocusedSchedule,
  openOverdueTodos,
  SchedulePage,
  type ScheduleServices,
  ScheduleState,
} from '#features/cards/schedule';
import { StickyNotePage, StickyNoteState } from '#features/cards/sticky';
import { AppUpdateChecker, presentUpdateDecision, SettingsPage } from '#features/settings';
import { RelayHttpTransport, type Time, WebCamera, WebDeviceInfo, WebRecorder, WebUrlLauncher } from '#platform';
import type { OpenPage } from '#ui_kit';
import type { ServiceLocator } from './ServiceLocator';

// What lies beyond the first screen. It is fetched after that screen is shown.
export { WelcomePages } from '#app/welcome';

/** One for all pages, so that none fetches what another has. */
const linkPreviews = new LinkPreviewService(new RelayHttpTransport(), () => navigator.storage.getDirectory());

export function createBackupEngine(services: ServiceLocator): BackupEngine {
  return new CardsBackupService(services, () => linkPreviews.forgetAll());
}

/** Opens a card's own page, at the items that were searched for; resolves when it is left. */
export async function openCardPage(
  services: ServiceLocator,
  thread: CardThread,
  view: 'note' | 'chat',
  match: CardSearchMatch | null,
): Promise<void> {
  if (view === 'chat') {
    const focus = { id: match?.itemIds[0] ?? null, block: 'center' } as const;
    return openChat(new ThreadChatPageState(thread, withDevices(services), focus));
  }
  const note = new StickyNoteState(thread, withDevices(services), match);
  const findCard = () => findCardElement(thread.id);
  await services.navigator.push((page) => <StickyNotePage state={note} page={page} />, 'page', findCard);
}

/** The first screen needs none of these. */
function withDevices(services: ServiceLocator) {
  const devices = { camera: new WebCamera(), recorder: new WebRecorder(), urlLauncher: new WebUrlLauncher() };
  return { ...services, ...devices, linkPreviews };
}

export function SettingsTab({ services }: { readonly services: ServiceLocator }) {
  const [withUpdates] = useState(() => withMakers(services));
  return <SettingsPage services={withUpdates} />;
}

/** What connects the app with those who make it. */
function withMakers(services: ServiceLocator) {
  const updates = new AppUpdateChecker(new RelayHttpTransport(), services.preferences);
  return { ...services, updates, deviceInfo: new WebDeviceInfo(), urlLauncher: new WebUrlLauncher() };
}

/** Tells of a new version of the app, if there is one. `onForced` hears that the app may not be used any longer. */
export async function checkForUpdate(services: ServiceLocator, onForced: () => void): Promise<void> {
  const makers = withMakers(services);
  const decision = await makers.updates.checkAtLaunch();
  if (decision?.action === 'force') onForced();
  if (decision) await presentUpdateDecision(makers, decision);
}

/** The home page's tab with what is due on each day. */
export function ScheduleTab({ services, isShown }: ScheduleTabProps) {
  const [state] = useState(() => new ScheduleState(withWayToItems(services)));
  useEffect(() => state.start(isShown), [state, isShown]);
  // Whoever comes to the schedule asks for today.
  useEffect(() => isShown.subscribe((isNowShown) => isNowShown && state.jumpToToday()), [state, isShown]);
  return <SchedulePage state={state} />;
}

interface ScheduleTabProps {
  readonly services: ServiceLocator;
  readonly isShown: ReadonlySignal<boolean>;
}

export function openSchedule(services: ServiceLocator, { card, item }: ReminderTarget, day: Time): Promise<void> {
  const title = item?.content.trim() || card.title.trim();
  return openFocusedSchedule(withWayToItems(services), { cardId: card.id, itemId: item?.id ?? null, title }, day);
}

export function openOverdue(services: ServiceLocator): Promise<void> {
  return openOverdueTodos(withWayToItems(services));
}

function withWayToItems(services: ServiceLocator): ScheduleServices {
  const openItem: ScheduleServices['openItem'] = async (cardId, itemId) => {
    const found = await findItem(services.cards, cardId, itemId);
    if (found) await openCardPage(services, found.thread, 'note', found.match);
  };
  return { ...services, openItem };
}

interface ReadOnlyNoteProps {
  readonly services: ServiceLocator;
  readonly thread: CardThread;
  readonly page: OpenPage;
}

/** A note in the trash. */
export function ReadOnlyNote({ services, thread, page }: ReadOnlyNoteProps) {
  const [note] = useState(() => new StickyNoteState(thread, withDevices(services), null, true));
  return <StickyNotePage state={note} page={page} />;
}
