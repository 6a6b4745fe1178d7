import { cloudAccount, nativeSyncChannel } from '#features/cards/sync';
import { type Remote, serveCalls, WebNativeChannel } from '#platform';
import type { StoreSync } from './StoreSync';

/** Brings the native shell and the synchronisation together, which runs in a worker. */
export function serveNativeShell(sync: Remote<StoreSync>): void {
  const native = new WebNativeChannel();
  const { port1, port2 } = new MessageChannel();
  serveCalls(port1, { native });
  void sync.connectShell(port2).catch(() => {}); // The store is about to close.

  const openSettings = () => void native.invoke('corvelin/window', 'openAppSettings');
  const readAccount = async () => {
    const answer = await native.invoke(nativeSyncChannel, 'accountStatus');
    cloudAccount.value = 'result' in answer ? { status: String(answer.result), openSettings } : null;
  };
  native.serve(nativeSyncChannel, async (method, values) => {
    if (method === 'accountStatusChanged') await readAccount();
    return sync.answerShell(method, values);
  });
  void readAccount();
}
