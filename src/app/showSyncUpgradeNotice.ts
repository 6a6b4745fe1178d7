import icon from 'icon:ic:round-sync';
import { computed } from '@preact/signals';
import { allTexts } from '#l10n/later';
import { showNotice } from '#ui_kit';
import type { ServiceLocator } from './ServiceLocator';
import { untilTellable } from './untilTellable';

/** Devices with an older app no longer hear from this one; their user should know why. */
export async function showSyncUpgradeNotice(services: ServiceLocator, signal: AbortSignal): Promise<void> {
  const { sync, navigator } = services;
  const hasNotice = computed(() => sync.hasUpgradeNotice);
  if (!(await untilTellable(hasNotice, services, signal))) return;
  const { sync: title, icloudSyncEngineUpgraded: message } = allTexts.value;
  await showNotice(navigator, { icon, title, message });
  sync.dismissUpgradeNotice();
}
