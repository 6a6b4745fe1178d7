import { effect, type Signal, untracked } from '@preact/signals';
import { WebBiometrics } from '#platform';
import { AppLockController } from './AppLockController';
import type { AppLockGateServices } from './AppLockGate';
import { forgetLastScreen, forgetLockScreen } from './lockFrame';
import { putPagesAway } from './putPagesAway';
import { showLockScreen } from './showLockScreen';

/** Puts the lock into the gate until the signal ends it. */
export function putUpLock(
  services: AppLockGateServices,
  isLocked: Signal<boolean>,
  signal: AbortSignal,
): AppLockController {
  const controller = new AppLockController({ ...services, biometrics: new WebBiometrics() }, isLocked);
  const endings = [
    effect(() => (controller.enabled ? forgetLastScreen() : forgetLockScreen())),
    effect(() => (isLocked.value ? untracked(() => showLockScreen(controller)) : undefined)),
    effect(() => (controller.isSealed.value ? untracked(putPagesAway) : undefined)),
    controller.start(),
  ];
  signal.addEventListener('abort', () => {
    for (const end of endings) end();
  });
  return controller;
}
