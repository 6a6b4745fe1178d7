import update from 'icon:ic:round-system-update';
import { useEffect } from 'preact/hooks';
import { allTexts } from '#l10n/later';
import { BlockingNotice, Button, CardActionSheetFrame, type OpenPage } from '#ui_kit';
import type { AppUpdateDecision } from './AppUpdateChecker';
import { openUpdate } from './openUpdate';
import type { UpdateServices } from './UpdateServices';

/** Tells of a new version; one that has to be taken leaves no way past it. */
export async function presentUpdateDecision(services: UpdateServices, decision: AppUpdateDecision): Promise<void> {
  const { updates, navigator, urlLauncher } = services;
  const get = () => void openUpdate(urlLauncher, decision.storeUrl);
  if (decision.action === 'force') {
    await navigator.push((page) => <ForcedUpdatePage page={page} onUpdate={get} />);
  } else if (decision.action === 'recommend') {
    const t = allTexts.value;
    const isWanted = await navigator.push<boolean>((page) => {
      const actions = [
        <Button key="later" label={t.updateLater} look="tinted" onPress={() => page.close(false)} />,
        <Button key="now" label={t.updateNow} onPress={() => page.close(true)} />,
      ];
      return (
        <CardActionSheetFrame
          icon={update}
          title={t.updateAvailableTitle}
          message={`${t.updateAvailableBody} ${t.versionLabel} ${decision.latest}`}
          actions={actions}
        />
      );
    }, 'dialog');
    updates.dismiss(decision);
    if (isWanted) get();
  }
}

interface ForcedUpdatePageProps {
  readonly page: OpenPage;
  readonly onUpdate: () => void;
}

function ForcedUpdatePage({ page, onUpdate }: ForcedUpdatePageProps) {
  const t = allTexts.value;
  useEffect(() => page.interceptBack(() => true), [page]);
  return (
    <BlockingNotice
      icon={update}
      title={t.updateRequiredTitle}
      message={t.updateRequiredBody}
      action={{ label: t.updateNow, onPress: onUpdate }}
    />
  );
}
