import icon from 'icon:ic:round-sync';
import { allTexts } from '#l10n/later';
import { Button, CardActionSheetFrame, untilWritingEnds } from '#ui_kit';
import type { ServiceLocator } from './ServiceLocator';

/** Devices with an older app no longer hear from this one; their user should know why. */
export async function showSyncUpgradeNotice({ sync, navigator }: ServiceLocator): Promise<void> {
  if (!sync.hasUpgradeNotice) return;
  await untilWritingEnds();
  const { sync: title, icloudSyncEngineUpgraded: message, gotIt } = allTexts.value;
  await navigator.push((page) => {
    const confirm = <Button label={gotIt} onPress={() => page.close()} />;
    return <CardActionSheetFrame title={title} icon={icon} message={message} actions={[confirm]} />;
  }, 'dialog');
  sync.dismissUpgradeNotice();
}
