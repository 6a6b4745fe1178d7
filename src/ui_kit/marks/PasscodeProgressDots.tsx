import './PasscodeProgressDots.css';
import { allTexts } from '#l10n/later';

interface PasscodeProgressDotsProps {
  readonly filledCount: number;
  readonly showsError?: boolean;
}

const dots = [0, 1, 2, 3, 4, 5];

/** How much of a passcode was entered; a wrong one shakes. */
export function PasscodeProgressDots({ filledCount, showsError = false }: PasscodeProgressDotsProps) {
  const label = allTexts.value.passcodeDigitsEntered(filledCount, dots.length);
  return (
    <div class="passcode-dots" role="img" aria-label={label} data-error={showsError}>
      {dots.map((dot) => (
        <span key={dot} class="passcode-dot" data-filled={dot < filledCount} />
      ))}
    </div>
  );
}
