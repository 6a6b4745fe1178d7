/*
 * Opens a sheet with the ways to put off an overdue reminder and hands the pressed one back as the
 * result of a promise. Nothing is changed here: the caller acts on the answer.
 */
import './OverdueSnoozeSheet.css';
import custom from 'icon:ic:round-edit-calendar';
import tenMinutes from 'icon:ic:round-more-time';
import oneHour from 'icon:ic:round-schedule';
import originalTime from 'icon:ic:round-wb-twilight';
import { texts } from '#l10n';
import { Button, Icon, type Navigator, Pressable, Sheet } from '#ui_kit';
import type { OverdueSnooze } from './snoozeTime';

/**
 * The two added words carry no time of their own: `custom` makes the caller ask for one, and
 * `ignore` makes it skip this time.
 */
export type OverdueSnoozeAction = OverdueSnooze | 'custom' | 'ignore';

/** Asks when an overdue reminder is to come again. Undefined when the user left it as it is. */
export function askOverdueSnooze(navigator: Navigator): Promise<OverdueSnoozeAction | undefined> {
  const t = texts.value;
  // `as const` keeps each action a literal type, so that `page.close` accepts it as an answer.
  const choices = [
    { action: 'tenMinutes', label: t.snoozeInTenMinutes, icon: tenMinutes },
    { action: 'oneHour', label: t.snoozeInOneHour, icon: oneHour },
    { action: 'originalTime', label: t.snoozeOriginalTime, icon: originalTime },
    { action: 'custom', label: t.snoozeCustomTime, icon: custom },
  ] as const;
  // Closing the sheet without a value resolves to undefined, which callers must treat as no
  // choice.
  return navigator.push<OverdueSnoozeAction>(
    (page) => (
      <Sheet title={t.snoozeReminderTitle} onClose={() => page.close()}>
        <div class="overdue-snooze-choices">
          {choices.map(({ action, label, icon }) => (
            <Pressable key={action} class="overdue-snooze-choice" onPress={() => page.close(action)}>
              <Icon icon={icon} size={20} />
              <span>{label}</span>
            </Pressable>
          ))}
        </div>
        <Button isWide look="tinted" label={t.overdueSkipThisTime} onPress={() => page.close('ignore')} />
      </Sheet>
    ),
    'sheet',
  );
}
