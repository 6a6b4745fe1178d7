import { shownLocale } from '#l10n';
import { type Preferences, Setting } from '#platform';

/** How the entries of a day are laid out. */
type ScheduleViewMode = 'timeline' | 'card';

const prefix = 'cards_schedule_';
const weekStartKey = `${prefix}week_start_v1`;
const viewMode = Setting.choice(`${prefix}view_mode_v1`, 'timeline', 'card');
const weekMode = Setting.flag(`${prefix}week_mode_v1`, false);
const lunarCalendar = Setting.flag(`${prefix}show_lunar_calendar_v1`, true);
const hideTriggered = Setting.flag(`${prefix}hide_triggered_reminders_v1`, true);
const overdueTip = Setting.flag(`${prefix}overdue_todos_tip_dismissed_v1`, false);

const weekdays = ['sunday', 'monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday'];

/** How the schedule looks. What reads a setting here is shown anew when it changes. */
export class ScheduleSettings {
  constructor(private readonly preferences: Preferences) {}

  get viewMode(): ScheduleViewMode {
    return viewMode.read(this.preferences);
  }

  saveViewMode(mode: ScheduleViewMode): void {
    viewMode.write(this.preferences, mode);
  }

  /** One week is shown above the day, not the whole month. */
  get isWeekMode(): boolean {
    return weekMode.read(this.preferences);
  }

  saveWeekMode(isWeekMode: boolean): void {
    weekMode.write(this.preferences, isWeekMode);
  }

  /** The day with which weeks begin, counted from Sunday as 0. */
  get weekStart(): number {
    const stored = weekdays.indexOf(this.preferences.getText(weekStartKey) ?? '');
    return stored >= 0 ? stored : Number(shownLocale.value === 'zh-Hans');
  }

  saveWeekStart(weekday: number): void {
    this.preferences.setText(weekStartKey, weekdays[weekday] ?? 'sunday');
  }

  /** Whether days also have their names of the lunar calendar, which is known in Chinese only. */
  get showsLunarCalendar(): boolean {
    return shownLocale.value.startsWith('zh') && lunarCalendar.read(this.preferences);
  }

  saveShowsLunarCalendar(isShown: boolean): void {
    lunarCalendar.write(this.preferences, isShown);
  }

  /** Today's list leaves out reminders whose time has passed. */
  get hidesTriggered(): boolean {
    return hideTriggered.read(this.preferences);
  }

  saveHidesTriggered(isHidden: boolean): void {
    hideTriggered.write(this.preferences, isHidden);
  }

  get isOverdueTipDismissed(): boolean {
    return overdueTip.read(this.preferences);
  }

  dismissOverdueTip(): void {
    overdueTip.write(this.preferences, true);
  }
}
