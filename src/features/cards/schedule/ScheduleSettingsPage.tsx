import calendar from 'icon:ic:round-calendar-month';
import { shownLocale } from '#l10n';
import { allTexts } from '#l10n/later';
import { GroupedCard, GroupedPageScaffold, SettingsSection, SettingsToggleRow } from '#ui_kit';
import { ScheduleWeekStartPicker } from './calendar/ScheduleWeekStartPicker';
import type { ScheduleState } from './state/ScheduleState';

export function ScheduleSettingsPage({ state: { services, settings } }: { readonly state: ScheduleState }) {
  const t = allTexts.value;
  return (
    <GroupedPageScaffold title={t.scheduleSettings} onBack={() => services.navigator.back()}>
      <SettingsSection title={t.scheduleWeekStartsOn}>
        <GroupedCard>
          <ScheduleWeekStartPicker
            weekStart={settings.weekStart}
            onSelect={(weekday) => settings.saveWeekStart(weekday)}
          />
        </GroupedCard>
      </SettingsSection>
      {shownLocale.value.startsWith('zh') && (
        <SettingsSection title={t.scheduleCalendarDisplay}>
          <GroupedCard>
            <SettingsToggleRow
              icon={calendar}
              title={t.scheduleShowLunarCalendar}
              isOn={settings.showsLunarCalendar}
              onChange={(isOn) => settings.saveShowsLunarCalendar(isOn)}
            />
          </GroupedCard>
        </SettingsSection>
      )}
    </GroupedPageScaffold>
  );
}
