import './wholePage.css';
import { computed, effect } from '@preact/signals';
import { render } from 'preact';
import { LaunchActionBridge, receiveLaunches } from '#app/launch';
import { fetchLock } from '#features/app_lock';
import { showFirstLocale, texts } from '#l10n';
import { errorText, StoreOwnership, WebKeyboardInset } from '#platform';
import { connectKeyboardInset, Navigator, showTransientMessage } from '#ui_kit';
import { hasFirstColors } from '#ui_kit/theme';
import { FailureNotice } from './AppNotice';
import { AppRoot } from './AppRoot';
import { endFirstFrame } from './firstFrame';
import { isLong } from './isLong';
import { findOpenObstacle, OpenObstacle } from './OpenObstacle';
import { showHome } from './showHome';
import { endEarlyStoreWorker } from './store/nextStoreWorker';
import { openStore, type Store } from './store/openStore';

const patienceSeconds = 10;
const textDefaults = computed(() => ({ senderName: texts.value.me, receiverName: texts.value.them }));

export function startApp(): void {
  const root = document.getElementById('app');
  if (!root) return;
  const ownership = new StoreOwnership(() => openStore(textDefaults), findOpenObstacle);
  ownership.start(); // First, because the answer takes a while.
  const launches = new LaunchActionBridge((error) => showTransientMessage(errorText(error)));
  receiveLaunches(launches, () => ownership.place.value === 'elsewhere');
  void showFirstLocale();
  connectKeyboardInset(new WebKeyboardInset());
  for (const type of ['dragover', 'drop'] as const) addEventListener(type, refuseFiles);
  addEventListener('vite:preloadError', ({ payload }) => {
    payload.message = texts.value.webdavErrorNetwork; // The browser names the address of a script.
  });
  const navigator = new Navigator();
  let session: AbortController | null = null;
  ownership.store.subscribe((store) => {
    session?.abort();
    session = null;
    navigator.reset();
    if (!store) return;
    session = new AbortController();
    const { signal } = session;
    showHome(store, navigator, launches, signal).catch((error) => {
      if (!signal.aborted) void navigator.push(() => <FailureNotice error={error} />);
    });
  });
  ownership.openError.subscribe((error) => {
    navigator.reset(); // Nothing to press while it tries again.
    if (error instanceof Error && !(error instanceof OpenObstacle))
      void offerRescue(error, ownership, navigator).catch(() => {});
  });
  ownership.place.subscribe((place) => {
    if (place === 'elsewhere') endEarlyStoreWorker();
  });
  const isEmpty = computed(() => {
    return ownership.place.value !== 'elsewhere' && !ownership.openError.value && !navigator.layers.value.length;
  });
  const isLate = isLong(isEmpty, patienceSeconds);
  const show = () => {
    if (!navigator.layers.value.length) root.replaceChildren(); // The kept home page has nothing of a notice.
    render(<AppRoot ownership={ownership} navigator={navigator} isLate={isLate} />, root);
  };
  let isShown = false;
  effect(() => {
    if (isShown || (isEmpty.value && !isLate.value)) return;
    isShown = true;
    queueMicrotask(() => endFirstFrame(root, show)); // The home page is complete only then.
  });
  if (globalThis.earlyDigits !== undefined) fetchLock().catch(() => {}); // The first frame shows it; the next try reports.
  if (!hasFirstColors()) void import('./pages'); // The welcome of a new user is among them.
}

/** Firefox would open a file that is dropped on the app in its place. */
function refuseFiles(event: DragEvent): void {
  if (event.dataTransfer?.types.includes('Files')) event.preventDefault();
}

/** Another try is offered at once; what else can be done with notes that do not open has to load first. */
async function offerRescue(error: Error, ownership: StoreOwnership<Store>, navigator: Navigator): Promise<void> {
  const { prepareRescue } = await import('./ClosedNotesNotice');
  const show = await prepareRescue({ error, navigator, onRetry: () => ownership.retry() });
  if (ownership.openError.peek() === error) show?.();
}
