import cloud from 'icon:ic:round-cloud-off';
import { allTexts } from '#l10n/later';
import { SettingsBanner } from '#ui_kit';
import { cloudAccount } from '../remote/cloudAccount';
import type { SyncState } from './SyncState';

/** What the user, or only time, can mend. */
const kinds = {
  no_account: { text: 'iCloudSignInRequired', isForUser: true },
  restricted: { text: 'iCloudRestricted', isForUser: true },
  could_not_determine: { text: 'iCloudStatusCheckFailed', isForUser: false },
  temporarily_unavailable: { text: 'iCloudTemporarilyUnavailable', isForUser: false },
  ck_permission_failure: { text: 'iCloudPermissionNeeded', isForUser: true },
  ck_quota_exceeded: { text: 'iCloudStorageFull', isForUser: true },
} as const;

/** Null while nothing is wrong with the account in the platform's cloud. */
export function iCloudStatusBannerKind({ isOn, status }: Pick<SyncState, 'isOn' | 'status'>) {
  if (!isOn) return null;
  const known = (name: string) => (name in kinds ? (name as keyof typeof kinds) : null);
  const failure = /ck_permission_failure|ck_quota_exceeded/.exec(status.lastError ?? '')?.[0];
  return known(cloudAccount.value?.status ?? '') ?? known(failure ?? '');
}

export function ICloudStatusBanner({ kind }: { readonly kind: keyof typeof kinds }) {
  const t = allTexts.value;
  const { text, isForUser } = kinds[kind];
  const onPress = cloudAccount.value?.openSettings;
  return (
    <SettingsBanner
      icon={cloud}
      text={t[text]}
      isError
      {...(isForUser && onPress && { action: { label: t.openSettings, onPress } })}
    />
  );
}
