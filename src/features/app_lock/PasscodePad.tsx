import './PasscodePad.css';
import type { ComponentChild } from 'preact';
import { useEffect, useRef } from 'preact/hooks';
import { allTexts } from '#l10n/later';
import { PasscodeDigitPad, PasscodeProgressDots } from '#ui_kit';
import type { PasscodeEntry } from './PasscodeEntry';

interface PasscodePadProps {
  readonly entry: PasscodeEntry;
  /** For a screen where typing ends something else. */
  readonly onDigit?: (digit: string) => void;
  /** How long no passcode is taken, in seconds. */
  readonly wait?: number;
  /** Shown while nothing is wrong. */
  readonly hint?: ComponentChild;
  readonly extraKey?: Parameters<typeof PasscodeDigitPad>[0]['extraKey'];
}

/** The dots, what is wrong, and the keys. */
export function PasscodePad({ entry, onDigit, wait = 0, hint, extraKey }: PasscodePadProps) {
  const error = wait > 0 ? waitText(wait) : entry.error.value;
  const waitBefore = useRef(0);
  const isCountingDown = waitBefore.current > 0; // Nobody wants to hear every second.
  useEffect(() => {
    waitBefore.current = wait;
  }, [wait]);
  const hasWaited = useRef(false);
  hasWaited.current ||= wait > 0;
  return (
    <>
      <span class="visually-hidden" aria-live="polite">
        {hasWaited.current && wait === 0 && allTexts.value.enterYourSixDigitPasscode}
      </span>
      <PasscodeProgressDots filledCount={entry.count.value} showsError={error !== null} />
      <div
        class="passcode-message"
        role="status"
        aria-live={isCountingDown ? 'off' : 'polite'}
        data-error={error !== null}
      >
        {error ?? hint}
      </div>
      <PasscodeDigitPad
        isEnabled={wait === 0}
        onDigit={onDigit ?? ((digit) => entry.type(digit))}
        onDelete={() => entry.erase()}
        {...(extraKey && { extraKey })}
      />
    </>
  );
}

function waitText(seconds: number): string {
  const t = allTexts.value;
  if (seconds < 60) return t.tooManyAttemptsTryAgainInSeconds(seconds);
  return t.tooManyAttemptsTryAgainInMinutes(Math.ceil(seconds / 60));
}
