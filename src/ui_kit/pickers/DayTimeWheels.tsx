import './DayTimeWheels.css';
import { useMemo } from 'preact/hooks';
import { allTexts } from '#l10n/later';
import { Wheel } from './Wheel';
import { WheelGroup } from './WheelGroup';

interface DayTimeWheelsProps {
  /** The same array as long as it holds the same texts. */
  readonly days: readonly string[];
  readonly dayIndex: number;
  readonly hour: number;
  readonly minute: number;
  /** Later ones cannot be chosen. */
  readonly lastHour?: number;
  readonly lastMinute?: number;
  readonly onTurnDay: (index: number) => void;
  readonly onTurnHour: (hour: number) => void;
  readonly onTurnMinute: (minute: number) => void;
}

export function DayTimeWheels(props: DayTimeWheelsProps) {
  const { days, dayIndex, hour, minute, lastHour = 23, lastMinute = 59 } = props;
  const t = allTexts.value;
  const hours = useMemo(() => numbersUpTo(lastHour), [lastHour]);
  const minutes = useMemo(() => numbersUpTo(lastMinute), [lastMinute]);
  return (
    <div class="day-time-wheels">
      <WheelGroup>
        <Wheel label={t.reminderPresetsUnitDays} options={days} selectedIndex={dayIndex} onSelect={props.onTurnDay} />
        <Wheel label={t.reminderPresetsUnitHours} options={hours} selectedIndex={hour} onSelect={props.onTurnHour} />
        <Wheel
          label={t.reminderPresetsUnitMinutes}
          options={minutes}
          selectedIndex={minute}
          onSelect={props.onTurnMinute}
        />
      </WheelGroup>
    </div>
  );
}

function numbersUpTo(last: number): readonly string[] {
  return Array.from({ length: last + 1 }, (_, index) => String(index).padStart(2, '0'));
}
