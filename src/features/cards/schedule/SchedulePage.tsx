import { formatDate, texts } from '#l10n';
import { Time } from '#platform';
import { ActivityIndicator } from '#ui_kit';
import { OverdueTodosBanner } from './OverdueTodosBanner';
import { ScheduleEntry } from './ScheduleEntry';
import type { ScheduleState } from './ScheduleState';

interface SchedulePageProps {
  readonly state: ScheduleState;
  /** For a schedule that lies above other pages. */
  readonly onBack?: () => void;
}

/** What is due on the selected day. */
export function SchedulePage({ state }: SchedulePageProps) {
  if (!state.days.isLoaded.value) return <ActivityIndicator isCentred />;
  return (
    <main aria-label={texts.value.schedule}>
      <OverdueTodosBanner state={state} />
      <ul>
        {state.dayEntries.value.map((entry) => (
          <li key={`${entry.kind} ${entry.at} ${entry.reminder.cardId} ${entry.reminder.item?.id}`}>
            {formatDate(Time.fromDate(new Date(entry.at)), 'Hm')} {ScheduleEntry.title(entry)}
          </li>
        ))}
      </ul>
    </main>
  );
}
