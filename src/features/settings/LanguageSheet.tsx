import { type AppLocaleController, type AppLocalePreference, appLocalePreferences } from '#l10n';
import { allTexts } from '#l10n/later';
import { ChoiceList, Sheet, showTransientMessage } from '#ui_kit';
import { localePreferenceName } from './localePreferenceName';

interface LanguageSheetProps {
  readonly locale: AppLocaleController;
  readonly onClose: () => void;
}

export function LanguageSheet({ locale, onClose }: LanguageSheetProps) {
  const choose = async (preference: AppLocalePreference) => {
    try {
      await locale.setLocalePreference(preference);
      onClose();
    } catch {
      showTransientMessage(allTexts.value.pleaseTryAgainLater); // Its texts are not on the device yet.
    }
  };
  const choices = appLocalePreferences.map((value) => {
    return { value, label: localePreferenceName(value), lang: value === 'system' ? undefined : value };
  });
  return (
    <Sheet title={allTexts.value.settingsChooseLanguage} onClose={onClose}>
      <ChoiceList
        label={allTexts.value.settingsLanguage}
        choices={choices}
        selected={locale.preference.value}
        onSelect={(preference) => void choose(preference)}
      />
    </Sheet>
  );
}
