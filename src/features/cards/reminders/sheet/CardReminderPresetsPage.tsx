import './CardReminderPresetsPage.css';
import reset from 'icon:f7:arrow-counterclockwise';
import remove from 'icon:f7:minus-circle';
import plus from 'icon:f7:plus';
import { allTexts } from '#l10n/later';
import type { Preferences } from '#platform';
import {
  Button,
  confirmDestructiveAction,
  GroupedCard,
  GroupedPageScaffold,
  IconButton,
  type Navigator,
  SettingsSection,
} from '#ui_kit';
import { DragHandle, SortableList } from '#ui_kit/lists';
import { pickCustomPreset } from './pickCustomPreset';
import {
  defaultReminderPresets,
  fewestPresets,
  formatPresetDuration,
  loadReminderPresets,
  saveReminderPresets,
} from './reminderPresets';

interface CardReminderPresetsPageProps {
  readonly services: { readonly navigator: Navigator; readonly preferences: Preferences };
}

/** The quick choices of the reminder sheet. */
export function CardReminderPresetsPage({ services: { navigator, preferences } }: CardReminderPresetsPageProps) {
  const t = allTexts.value;
  const presets = loadReminderPresets(preferences);
  const save = (changed: readonly number[]) => saveReminderPresets(preferences, changed);

  const add = async () => {
    const minutes = await pickCustomPreset(navigator);
    if (minutes && !presets.includes(minutes)) save([...presets, minutes]);
  };
  const restoreDefaults = async () => {
    const isSure = await confirmDestructiveAction(navigator, {
      icon: reset,
      title: t.reminderPresetsResetTitle,
      message: t.reminderPresetsResetMessage,
      confirmLabel: t.reminderPresetsReset,
    });
    if (isSure) save(defaultReminderPresets);
  };

  return (
    <GroupedPageScaffold title={t.settingsQuickReminderPresets} onBack={() => navigator.back()}>
      <SettingsSection title={t.reminderPresetTimes}>
        <GroupedCard>
          <SortableList
            label={t.reminderPresetTimes}
            items={presets}
            keyOf={String}
            onReorder={(from, to) => {
              const others = presets.toSpliced(from, 1);
              save(others.toSpliced(to, 0, ...presets.slice(from, from + 1)));
            }}
            renderItem={(minutes) => {
              const label = formatPresetDuration(minutes);
              return (
                <div class="reminder-preset-row">
                  <span class="reminder-preset-label">{label}</span>
                  {presets.length > fewestPresets && (
                    <IconButton
                      icon={remove}
                      class="reminder-preset-remove"
                      label={t.deleteNamed(label)}
                      onPress={() => save(presets.filter((other) => other !== minutes))}
                    />
                  )}
                  <DragHandle name={label} navigator={navigator} />
                </div>
              );
            }}
          />
        </GroupedCard>
        <p class="reminder-preset-hint">{t.reminderPresetReorderHint}</p>
      </SettingsSection>
      <div class="reminder-preset-buttons">
        <Button isWide icon={plus} label={t.reminderPresetAdd} onPress={add} />
        <Button look="plain" label={t.reminderPresetsResetToDefaults} onPress={restoreDefaults} />
      </div>
    </GroupedPageScaffold>
  );
}
