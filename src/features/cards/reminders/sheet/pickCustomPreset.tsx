import './CardReminderPresetsPage.css';
import { useSignal } from '@preact/signals';
import { useMemo } from 'preact/hooks';
import { allTexts } from '#l10n/later';
import { Button, type Navigator, Sheet, Wheel, WheelGroup } from '#ui_kit';
import { formatPresetDuration } from './reminderPresets';

/** In minutes; each unit goes as far as the next larger one begins. */
const units = [
  { minutes: 1, most: 59 },
  { minutes: 60, most: 23 },
  { minutes: 1440, most: 6 },
  { minutes: 10_080, most: 4 },
  { minutes: 43_200, most: 12 },
] as const;

/** Asks for a lead time; gives minutes. */
export function pickCustomPreset(navigator: Navigator): Promise<number | undefined> {
  return navigator.push<number>((page) => <CustomPresetPicker onClose={page.close} />, 'sheet');
}

function CustomPresetPicker({ onClose }: { readonly onClose: (minutes?: number) => void }) {
  const t = allTexts.value;
  const unitIndex = useSignal(1);
  const amountIndex = useSignal(0);
  const unit = units[unitIndex.value] ?? units[1];
  const amounts = useMemo(() => Array.from({ length: unit.most }, (_, index) => String(index + 1)), [unit]);
  const unitNames = useMemo(
    () => [
      t.reminderPresetsUnitMinutes,
      t.reminderPresetsUnitHours,
      t.reminderPresetsUnitDays,
      t.reminderPresetsUnitWeeks,
      t.reminderPresetsUnitMonths,
    ],
    [t],
  );
  const minutes = (amountIndex.value + 1) * unit.minutes;
  return (
    <Sheet title={t.reminderPresetsChooseTime} onClose={() => onClose()}>
      <div class="custom-preset-wheels">
        <WheelGroup>
          <Wheel
            label={t.reminderPresetTimes}
            options={unitNames}
            selectedIndex={unitIndex.value}
            onSelect={(index) => {
              unitIndex.value = index;
              amountIndex.value = Math.min(amountIndex.value, (units[index]?.most ?? 1) - 1);
            }}
          />
          <Wheel
            key={unitIndex.value}
            label={unitNames[unitIndex.value] ?? ''}
            options={amounts}
            selectedIndex={amountIndex.value}
            onSelect={(index) => {
              amountIndex.value = index;
            }}
          />
        </WheelGroup>
      </div>
      <p class="custom-preset-duration" aria-live="polite">
        {t.reminderPresetsRemindIn(formatPresetDuration(minutes))}
      </p>
      <Button isWide label={t.reminderPresetAdd} onPress={() => onClose(minutes)} />
    </Sheet>
  );
}
