import type { StoredReminder } from '#features/cards/core';
import type { StoredSchedule } from '#features/cards/reminders/store';
import { daysBetween, formatTime, startOfDay, startOfNextDay, Time } from '#platform';
import { utcText } from './utcText';

/** What stands for a title that the user left empty. */
export interface UntitledNames {
  readonly card: string;
  readonly item: string;
}

interface Occurrence {
  readonly reminder: StoredReminder;
  readonly at: number;
}

const occurrenceCount = 50;
const todayCount = 30;
const weekLength = 5;

/** The schedule begins with the day: what is for the whole of it stays until it is over. */
export function reminderDocuments(
  schedule: StoredSchedule,
  now: Time,
  untitled: UntitledNames,
  colorOf: (cardId: string) => number,
) {
  const nowMillis = Time.toMillis(now);
  const standing = standingReminders(schedule, nowMillis);
  const coming = standing.filter(({ at }) => at >= nowMillis);
  const describe = ({ reminder: { item, ...card }, at }: Occurrence) => {
    const titles = item ? [item.content, card.cardTitle, untitled.item] : [card.cardTitle, untitled.card];
    return {
      at: utcText(at * 1000),
      kind: item ? 'message' : 'thread',
      messageType: item?.type ?? null,
      messageId: item?.id ?? '',
      threadId: card.cardId,
      threadTitle: card.cardTitle,
      threadColor: colorOf(card.cardId),
      title: titles.find((title) => title.trim()) ?? '',
      priority: item?.priority ?? 'none',
    };
  };
  const countdown = coming.filter(({ at }) => at > nowMillis).slice(0, 6);
  const due = todosOfToday(schedule, standing, now);
  return {
    today_todos: {
      items: due.shown.map((todo) => {
        const { at, messageId: id, threadId, threadTitle, threadColor, title, priority } = describe(todo);
        const isOverdue = todo.at < nowMillis && !isForWholeDay(todo.reminder);
        return { id, threadId, threadTitle, threadColor, title, reminderAt: at, priority, isOverdue };
      }),
      totalCount: due.count,
    },
    upcoming_reminders: {
      items: coming.slice(0, 8).map((occurrence) => {
        const { kind, messageType, messageId: id, threadId, threadTitle, ...rest } = describe(occurrence);
        const { threadColor, title, at, priority } = rest;
        return { kind, messageType, id, threadId, threadTitle, threadColor, title, at, priority };
      }),
    },
    upcoming_week: upcomingWeek(coming, now, (occurrence, dayOffset) => {
      const { at, title, threadId, priority, messageType } = describe(occurrence);
      return { dayOffset, at, title, threadId, priority, messageType };
    }),
    countdown: {
      items: countdown.map((occurrence) => {
        const { at: targetDate, title, threadId, messageId, priority, messageType } = describe(occurrence);
        return { targetDate, title, threadId, messageId, priority, messageType };
      }),
    },
  };
}

/** Its time is only when the day begins, or when the phone rings for it. */
function isForWholeDay({ reminderToCalendar, recurrenceRule }: StoredReminder): boolean {
  return reminderToCalendar && recurrenceRule?.isAllDay === true;
}

/** What is still to come, or is for the whole of today. */
function standingReminders({ things, times, places }: StoredSchedule, now: number): readonly Occurrence[] {
  const standing: Occurrence[] = [];
  for (const [index, at] of times.entries()) {
    const thing = things[places[index] ?? 0];
    if (!thing || thing.kind === 'completedTodo') continue;
    const { reminder } = thing;
    if (at < now && !isForWholeDay(reminder)) continue;
    if (!reminder.isCardArchived && !reminder.item?.isCompleted) standing.push({ reminder, at });
    if (standing.length === occurrenceCount) break;
  }
  return standing;
}

/** Those overdue come first. Where they are too many, the oldest of them give way to what is still to be done today. */
function todosOfToday(schedule: StoredSchedule, standing: readonly Occurrence[], now: Time) {
  const midnight = Time.toMillis(startOfNextDay(now));
  const overdue = schedule.overdue.filter(({ reminder }) => !reminder.isCardArchived);
  const known = new Set(overdue.map(({ reminder }) => `${reminder.cardId}|${reminder.item?.id}`));
  const later = standing.filter(({ reminder: { cardId, item }, at }) => {
    return item?.type === 'todo' && at < midnight && !known.has(`${cardId}|${item.id}`);
  });
  const shown = later.slice(0, todayCount);
  return {
    count: overdue.length + later.length,
    shown: [...overdue.slice(0, todayCount - shown.length).reverse(), ...shown],
  };
}

function upcomingWeek<Highlight>(
  coming: readonly Occurrence[],
  now: Time,
  describe: (occurrence: Occurrence, dayOffset: number) => Highlight,
) {
  const days = Array.from({ length: weekLength }, (): Occurrence[] => []);
  for (const occurrence of coming) days[daysBetween(now, Time.fromDate(new Date(occurrence.at)))]?.push(occurrence);
  return {
    startLocalDate: formatTime(startOfDay(now)),
    dayCounts: days.map(({ length }) => length),
    highlights: days.flatMap(([first], dayOffset) => (first ? [describe(first, dayOffset)] : [])),
  };
}
