import './EntryReminder.css';
import alarmAdd from 'icon:ic:outline-alarm-add';
import alarmOn from 'icon:ic:outline-alarm-on';
import { useComputed } from '@preact/signals';
import { ReminderChip, shownReminder } from '#features/cards/reminders';
import { allTexts } from '#l10n/later';
import { IconButton, nameFromText } from '#ui_kit';
import type { NoteItem } from '../state/NoteItems';
import type { StickyNoteState } from '../state/StickyNoteState';

interface EntryReminderProps {
  readonly item: NoteItem;
  readonly note: StickyNoteState;
}

/** The button at the end of an open entry. */
export function EntryReminderButton({ item, note }: EntryReminderProps) {
  const reminder = useShownReminder({ item, note });
  const { setItemReminder, reminderWithTime } = allTexts.value;
  const label = reminder ? reminderWithTime(reminder.when) : setItemReminder;
  const name = nameFromText(item.message.value.content);
  return (
    <IconButton
      class="entry-reminder-button"
      icon={reminder?.isPending ? alarmOn : alarmAdd}
      iconSize={19}
      label={name ? `${label}: ${name}` : label}
      data-pending={reminder?.isPending}
      onPress={() => void note.entries.editReminder(item.id)}
    />
  );
}

/** The line below an entry that tells when its reminder comes. */
export function EntryReminderTime({ item, note }: EntryReminderProps) {
  const reminder = useShownReminder({ item, note });
  if (!reminder) return null;
  return (
    <div class="entry-reminder-time">
      <ReminderChip
        reminder={reminder}
        isBesideButton={!item.message.value.isCompleted}
        onPress={() => void note.entries.editReminder(item.id)}
      />
    </div>
  );
}

function useShownReminder({ item, note }: EntryReminderProps) {
  return useComputed(() => shownReminder(note.services, note.entries.reminderTarget(item.message.value))).value;
}
