import './SettingsPage.css';
import lock from 'icon:f7:lock-shield-fill';
import info from 'icon:ic:outline-info';
import language from 'icon:ic:outline-language';
import palette from 'icon:ic:outline-palette';
import share from 'icon:ic:round-ios-share';
import mail from 'icon:ic:round-mail-outline';
import star from 'icon:ic:round-star-outline';
import syncIcon from 'icon:ic:round-sync';
import textFields from 'icon:ic:round-text-fields';
import tune from 'icon:ic:round-tune';
import type { ReadonlySignal } from '@preact/signals';
import type { ComponentChild } from 'preact';
import { appLockSummary, openAppLockSettings } from '#features/app_lock';
import { BackupRows } from '#features/cards/backup';
import { openSync, syncSummary } from '#features/cards/sync';
import { allTexts } from '#l10n/later';
import { buildSettings } from '#platform';
import { GroupedCard, hasHaptics, paletteName, SettingsRow, SettingsSection, usePartCount } from '#ui_kit';
import { AboutSheet } from './AboutSheet';
import { AppearancePage } from './AppearancePage';
import { DisplayPage } from './DisplayPage';
import { FontPage } from './FontPage';
import { fontName } from './fontName';
import { LanguageSheet } from './LanguageSheet';
import { localePreferenceName } from './localePreferenceName';
import type { SettingsServices } from './SettingsServices';
import { sendFeedbackMail, shareApp, showRatePrompt } from './support/supportActions';
import { themeChoices } from './themeChoices';

interface SettingsPageProps {
  readonly services: SettingsServices;
  /** Out of sight it is drawn in two parts, so that a slow phone can do something else in between. */
  readonly isShown: ReadonlySignal<boolean>;
}

/** The settings tab: each row says how things are and leads to where they are changed. */
export function SettingsPage({ services, isShown }: SettingsPageProps) {
  const t = allTexts.value;
  const { appearance, fonts, locale, navigator } = services;
  const isWhole = usePartCount(2) > 1 || isShown.value;
  const theme = themeChoices().find(({ value }) => value === appearance.themePreference);
  const openPage = (page: ComponentChild) => void navigator.push(() => page);
  const openSheet = (render: (onClose: () => void) => ComponentChild) =>
    void navigator.push((page) => render(() => page.close()), 'sheet');

  return (
    <main class="settings-page">
      <h1 class="settings-page-title text-headline-large">{t.settingsLabel}</h1>
      <SettingsSection title={t.settingsSectionPersonalization}>
        <GroupedCard>
          <SettingsRow
            icon={palette}
            title={t.appearance}
            subtitle={`${paletteName(appearance.palette)} · ${theme?.label}`}
            onPress={() => openPage(<AppearancePage services={services} />)}
          />
          <SettingsRow
            icon={textFields}
            title={t.fonts}
            subtitle={fontName(fonts.current)}
            onPress={() => openPage(<FontPage services={services} />)}
          />
          <SettingsRow
            icon={tune}
            title={t.displayAndBehavior}
            subtitle={`${hasHaptics() ? `${t.settingsHaptics} · ` : ''}${t.addButtonPosition}`}
            onPress={() => openPage(<DisplayPage services={services} />)}
          />
          <SettingsRow
            icon={language}
            title={t.settingsLanguage}
            subtitle={localePreferenceName(locale.preference.value)}
            onPress={() => openSheet((onClose) => <LanguageSheet locale={locale} onClose={onClose} />)}
          />
        </GroupedCard>
      </SettingsSection>
      <SettingsSection title={t.settingsSectionSecurity}>
        <GroupedCard>
          <SettingsRow
            icon={lock}
            title={t.appLockTitle}
            subtitle={appLockSummary(services.preferences)}
            onPress={() => void openAppLockSettings(services)}
          />
        </GroupedCard>
      </SettingsSection>
      {isWhole && (
        <>
          <SettingsSection title={t.settingsSectionDataAndSync}>
            <GroupedCard>
              <BackupRows services={services} />
              <SettingsRow
                icon={syncIcon}
                title={t.sync}
                subtitle={syncSummary(services.sync, services.clock.now())}
                onPress={() => openSync(services)}
              />
            </GroupedCard>
          </SettingsSection>
          <SettingsSection title={t.settingsSectionSupportAndFeedback}>
            <GroupedCard>
              <SettingsRow icon={star} title={t.settingsRateAndReview} onPress={() => void showRatePrompt(services)} />
              <SettingsRow
                icon={mail}
                title={t.settingsFeedbackAndSuggestions}
                onPress={() => void sendFeedbackMail(services)}
              />
              <SettingsRow icon={share} title={t.settingsShareWithFriends} onPress={() => void shareApp(services)} />
              <SettingsRow
                icon={info}
                title={t.aboutLabel}
                subtitle={`${t.versionLabel} ${buildSettings.version}`}
                onPress={() => openSheet((onClose) => <AboutSheet services={services} onClose={onClose} />)}
              />
            </GroupedCard>
          </SettingsSection>
        </>
      )}
    </main>
  );
}
