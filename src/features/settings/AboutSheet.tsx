import './AboutSheet.css';
import mail from 'icon:ic:round-alternate-email';
import tag from 'icon:ic:round-tag';
import { allTexts } from '#l10n/later';
import { buildSettings } from '#platform';
import { GroupedCard, SettingsRow, Sheet } from '#ui_kit';
import { CheckForUpdatesButton } from './updates/CheckForUpdatesButton';
import type { UpdateServices } from './updates/UpdateServices';

interface AboutSheetProps {
  readonly services: UpdateServices;
  readonly onClose: () => void;
}

export function AboutSheet({ services, onClose }: AboutSheetProps) {
  const t = allTexts.value;
  const { version, supportAddress, legalSite } = buildSettings;
  const openLegalPage = (name: string) => services.urlLauncher.open(`${legalSite}/corvelin/${name}.html`);
  return (
    <Sheet label={t.aboutLabel} onClose={onClose}>
      <div class="about-sheet">
        <div class="about-sheet-app">
          <img class="about-sheet-icon" src="/assets/app_icon/app_icon.png" alt="" width={58} height={58} />
          <div>
            <h2 class="text-headline">{t.appTitle}</h2>
            <p class="about-sheet-tagline">{t.aboutTagline}</p>
          </div>
        </div>
        <GroupedCard>
          <SettingsRow icon={tag} title={t.versionLabel} subtitle={version} />
          <SettingsRow icon={mail} title={t.supportEmail} subtitle={supportAddress} />
          {legalSite && <SettingsRow title={t.settingsTerms} onPress={() => openLegalPage('terms-of-service')} />}
          {legalSite && <SettingsRow title={t.settingsPrivacy} onPress={() => openLegalPage('privacy-policy')} />}
        </GroupedCard>
        <p class="about-sheet-footer">{t.aboutFooter(t.appTitle)}</p>
        <CheckForUpdatesButton services={services} />
      </div>
    </Sheet>
  );
}
