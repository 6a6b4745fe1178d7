import './LanguageSheet.css';
import check from 'icon:f7:checkmark';
import { type AppLocaleController, type AppLocalePreference, appLocalePreferences } from '#l10n';
import { allTexts } from '#l10n/later';
import { GroupedCard, Icon, Pressable, Sheet, showTransientMessage } from '#ui_kit';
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
  return (
    <Sheet title={allTexts.value.settingsChooseLanguage} onClose={onClose}>
      <div class="language-sheet" role="radiogroup" aria-label={allTexts.value.settingsLanguage}>
        <GroupedCard>
          {appLocalePreferences.map((preference) => {
            const isSelected = preference === locale.preference.value;
            return (
              <Pressable
                key={preference}
                role="radio"
                aria-checked={isSelected}
                class="language-sheet-choice"
                feedback="fill"
                onPress={() => void choose(preference)}
              >
                <span lang={preference === 'system' ? undefined : preference}>{localePreferenceName(preference)}</span>
                {isSelected && <Icon icon={check} size={18} />}
              </Pressable>
            );
          })}
        </GroupedCard>
      </div>
    </Sheet>
  );
}
