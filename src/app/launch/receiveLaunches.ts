import { type LaunchAction, parseLaunchAction, parseNotificationPayload } from './LaunchAction';
import type { LaunchActionBridge } from './LaunchActionBridge';

/**
 * Shortcuts, shared texts and tapped reminders open the app's address with an action behind the "#", like `/#new_note`.
 * That part never leaves the device, and when the app is open already, it stays open. A tapped reminder goes to the tab
 * that holds the store.
 */
export function receiveLaunches(bridge: LaunchActionBridge, isElsewhere: () => boolean): void {
  const first = launchActionIn(location.href);
  bridge.dispatch(first);
  if (first) history.replaceState(history.state, '', location.pathname); // A reload must not do it again.
  window.navigation?.addEventListener('navigate', (event) => {
    const action = event.hashChange ? launchActionIn(event.destination.url) : null;
    if (!action) return;
    event.preventDefault();
    bridge.dispatch(action);
  });
  navigator.serviceWorker?.addEventListener('message', ({ data, ports }) => {
    if (!data?.reminder || isElsewhere()) return;
    bridge.dispatch(parseNotificationPayload(String(data.reminder)));
    ports[0]?.postMessage('taken');
  });
}

function launchActionIn(url: string): LaunchAction | null {
  const [[type, text] = []] = new URLSearchParams(new URL(url).hash.slice(1));
  return type === 'reminder' ? parseNotificationPayload(text ?? '') : parseLaunchAction({ type, text });
}
