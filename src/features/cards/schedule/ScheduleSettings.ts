import { shownLocale } from '#l10n';
import type { Preferences } from '#platform';

/** How the entries of a day are laid out. */
export type ScheduleViewMode = 'timeline' | 'card';

const prefix = 'cards_schedule_';
const keys = {
  viewMode: `${prefix}view_mode_v1`,
  weekMode: `${prefix}week_mode_v1`,
  weekStart: `${prefix}week_start_v1`,
  lunarCalendar: `${prefix}show_lunar_calendar_v1`,
  hideTriggered: `${prefix}hide_triggered_reminders_v1`,
  overdueTip: `${prefix}overdue_todos_tip_dismissed_v1`,
};

const weekdays = ['sunday', 'monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday'];

/** How the schedule looks. What reads a setting here is shown anew when it changes. */
export class ScheduleSettings {
  constructor(private readonly preferences: Preferences) {}

  get viewMode(): ScheduleViewMode {
    return this.preferences.getText(keys.viewMode) === 'card' ? 'card' : 'timeline';
  }

  saveViewMode(mode: ScheduleViewMode): void {
    this.preferences.setText(keys.viewMode, mode);
  }

  /** One week is shown above the day, not the whole month. */
  get isWeekMode(): boolean {
    return this.preferences.getBoolean(keys.weekMode) ?? false;
  }

  saveWeekMode(isWeekMode: boolean): void {
    this.preferences.setBoolean(keys.weekMode, isWeekMode);
  }

  /** The day with which weeks begin, counted from Sunday as 0. */
  get weekStart(): number {
    const stored = weekdays.indexOf(this.preferences.getText(keys.weekStart) ?? '');
    return stored >= 0 ? stored : Number(shownLocale.value === 'zh-Hans');
  }

  saveWeekStart(weekday: number): void {
    this.preferences.setText(keys.weekStart, weekdays[weekday] ?? 'sunday');
  }

  /** Whether days also have their names of the lunar calendar, which is known in Chinese only. */
  get showsLunarCalendar(): boolean {
    return shownLocale.value.startsWith('zh') && (this.preferences.getBoolean(keys.lunarCalendar) ?? true);
  }

  saveShowsLunarCalendar(isShown: boolean): void {
    this.preferences.setBoolean(keys.lunarCalendar, isShown);
  }

  /** Today's list leaves out reminders whose time has passed. */
  get hidesTriggered(): boolean {
    return this.preferences.getBoolean(keys.hideTriggered) ?? true;
  }

  saveHidesTriggered(isHidden: boolean): void {
    this.preferences.setBoolean(keys.hideTriggered, isHidden);
  }

  get isOverdueTipDismissed(): boolean {
    return this.preferences.getBoolean(keys.overdueTip) ?? false;
  }

  dismissOverdueTip(): void {
    this.preferences.setBoolean(keys.overdueTip, true);
  }
}
