import './OverdueSnoozeSheet.css';
import custom from 'icon:ic:round-edit-calendar';
import tenMinutes from 'icon:ic:round-more-time';
import oneHour from 'icon:ic:round-schedule';
import originalTime from 'icon:ic:round-wb-twilight';
import { allTexts } from '#l10n/later';
import { Button, Icon, type Navigator, Pressable, Sheet } from '#ui_kit';
import type { OverdueSnooze } from '../state/snoozeTime';

type OverdueSnoozeAction = OverdueSnooze | 'custom' | 'ignore';

/**
 * Asks when an overdue reminder is to come again. Undefined when the user left it as it is. `originalTimeText` is when
 * it comes if it keeps its time of day.
 */
export function askOverdueSnooze(
  navigator: Navigator,
  originalTimeText: string,
): Promise<OverdueSnoozeAction | undefined> {
  const t = allTexts.value;
  const choices = [
    { action: 'tenMinutes', label: t.snoozeInTenMinutes, icon: tenMinutes },
    { action: 'oneHour', label: t.snoozeInOneHour, icon: oneHour },
    { action: 'originalTime', label: t.snoozeOriginalTime, icon: originalTime, time: originalTimeText },
    { action: 'custom', label: t.snoozeCustomTime, icon: custom },
  ] as const;
  return navigator.push<OverdueSnoozeAction>(
    (page) => (
      <Sheet title={t.snoozeReminderTitle} onClose={() => page.close()}>
        <div class="overdue-snooze-choices">
          {choices.map(({ action, label, icon, ...choice }) => (
            <Pressable key={action} class="overdue-snooze-choice" onPress={() => page.close(action)}>
              <Icon icon={icon} size={20} />
              <span>
                {label}
                {'time' in choice && <small class="overdue-snooze-time">{choice.time}</small>}
              </span>
            </Pressable>
          ))}
        </div>
        <Button isWide look="tinted" label={t.overdueSkipThisTime} onPress={() => page.close('ignore')} />
      </Sheet>
    ),
    'sheet',
  );
}
