import info from 'icon:ic:outline-info';
import { allTexts } from '#l10n/later';
import { SettingsBanner } from '#ui_kit';
import type { SyncState } from './SyncState';

/** Devices with an older app no longer hear from this one. */
export function ICloudUpgradeNotice({ sync }: { readonly sync: SyncState }) {
  const t = allTexts.value;
  const action = { label: t.gotIt, onPress: () => sync.dismissUpgradeNotice() };
  return <SettingsBanner icon={info} text={t.icloudSyncEngineUpgraded} action={action} />;
}
