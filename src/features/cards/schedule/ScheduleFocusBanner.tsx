import './ScheduleFocusBanner.css';
import alarm from 'icon:ic:outline-alarm';
import close from 'icon:ic:round-close';
import { texts } from '#l10n';
import { Icon, IconButton } from '#ui_kit';
import type { ScheduleState } from './ScheduleState';

/** Says that only one card or one item is shown, and leads to everything. */
export function ScheduleFocusBanner({ state }: { readonly state: ScheduleState }) {
  const t = texts.value;
  const focus = state.focus.value;
  if (!focus) return null;
  return (
    <div class="schedule-focus">
      <Icon icon={alarm} size={20} />
      <div class="schedule-focus-texts">
        <p dir="auto" class="schedule-focus-title">
          {focus.title.trim() || (focus.itemId ? t.currentItem : t.currentNote)}
        </p>
      </div>
      <IconButton
        icon={close}
        iconSize={18}
        label={t.reminderShowAll}
        onPress={() => {
          state.focus.value = null;
        }}
      />
    </div>
  );
}
