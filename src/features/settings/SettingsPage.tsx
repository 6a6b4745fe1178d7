import './SettingsPage.css';
import { texts } from '#l10n';
import { GroupedChoiceRow, SettingsSection } from '#ui_kit';
import type { AppThemePreference } from '#ui_kit/theme';
import type { AppearanceSettings } from './AppearanceSettings';

/** The settings tab. */
export function SettingsPage({ appearance }: { readonly appearance: AppearanceSettings }) {
  const t = texts.value;
  return (
    <main class="settings-page">
      <h1 class="text-headline-large">{t.settingsLabel}</h1>
      <SettingsSection title={t.appearance}>
        <GroupedChoiceRow<AppThemePreference>
          label={t.appearance}
          choices={[
            { value: 'system', label: t.followSystem },
            { value: 'light', label: t.appearanceLight },
            { value: 'dark', label: t.appearanceDark },
          ]}
          selected={appearance.themePreference}
          onSelect={(preference) => appearance.setThemePreference(preference)}
        />
      </SettingsSection>
    </main>
  );
}
