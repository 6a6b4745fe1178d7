import icon from 'icon:ic:round-sync';
import { allTexts } from '#l10n/later';
import { showNotice, untilWritingEnds } from '#ui_kit';
import type { ServiceLocator } from './ServiceLocator';

/** Devices with an older app no longer hear from this one; their user should know why. */
export async function showSyncUpgradeNotice({ sync, navigator }: ServiceLocator): Promise<void> {
  if (!sync.hasUpgradeNotice) return;
  await untilWritingEnds();
  const { sync: title, icloudSyncEngineUpgraded: message } = allTexts.value;
  await showNotice(navigator, { icon, title, message });
  sync.dismissUpgradeNotice();
}
