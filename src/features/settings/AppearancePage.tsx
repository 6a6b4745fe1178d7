import './AppearancePage.css';
import { newStickyDefaults, normalizeCardColorIndex } from '#features/cards/core';
import { allTexts } from '#l10n/later';
import { AppColorPaletteGrid, CardColorPicker, GroupedChoiceRow, GroupedPageScaffold, SettingsSection } from '#ui_kit';
import type { SettingsServices } from './SettingsServices';
import { themeChoices } from './themeChoices';

/** Light or dark, the colours of the app, and those of new notes. */
export function AppearancePage({ services }: { readonly services: SettingsServices }) {
  const t = allTexts.value;
  const { appearance, navigator } = services;
  return (
    <GroupedPageScaffold title={t.appearance} onBack={() => navigator.back()}>
      <SettingsSection title={t.settingsDisplayMode} explanation={t.controlLightDarkAppearance}>
        <GroupedChoiceRow
          label={t.settingsDisplayMode}
          choices={themeChoices()}
          selected={appearance.themePreference}
          onSelect={(preference) => appearance.setThemePreference(preference)}
        />
      </SettingsSection>
      <SettingsSection title={t.settingsColors} explanation={t.settingsAccentColorDescription}>
        <AppColorPaletteGrid
          label={t.settingsColors}
          selected={appearance.palette}
          onSelect={(palette) => appearance.setPalette(palette)}
        />
      </SettingsSection>
      <NewNoteColor services={services} />
    </GroupedPageScaffold>
  );
}

function NewNoteColor({ services: { preferences } }: { readonly services: SettingsServices }) {
  const t = allTexts.value;
  const mode = newStickyDefaults.colorMode(preferences);
  const fixedColor = normalizeCardColorIndex(newStickyDefaults.fixedColor(preferences) ?? 1) || 1;
  const useFixedColor = (color: number) => {
    newStickyDefaults.saveColorMode(preferences, 'fixed');
    newStickyDefaults.saveFixedColor(preferences, color);
  };
  return (
    <SettingsSection title={t.newNoteColor} explanation={t.chooseNewNoteColorSubtitle}>
      <GroupedChoiceRow
        label={t.newNoteColor}
        choices={[
          { value: true, label: t.randomColor },
          { value: false, label: t.fixedTone },
        ]}
        selected={mode === 'random'}
        onSelect={(isRandom) => {
          if (isRandom) newStickyDefaults.saveColorMode(preferences, 'random');
          else if (mode === 'random') useFixedColor(fixedColor);
        }}
      />
      <div class="appearance-page-colors" inert={mode === 'random'}>
        <CardColorPicker
          selected={mode === 'noColor' ? 0 : fixedColor}
          onSelect={(color) => {
            if (color) useFixedColor(color);
            else newStickyDefaults.saveColorMode(preferences, 'noColor');
          }}
        />
      </div>
    </SettingsSection>
  );
}
