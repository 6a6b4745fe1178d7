import './PasscodeDigitPad.css';
import erase from 'icon:f7:delete-left';
import type { ComponentChild } from 'preact';
import { useRef } from 'preact/hooks';
import { texts } from '#l10n';
import { animateOnce } from '../animateOnce';
import { Icon, type IconShape } from '../marks/Icon';
import { hapticTapIfEnabled } from '../touch/haptics';
import { Pressable } from '../touch/Pressable';

interface PasscodeDigitPadProps {
  readonly onDigit: (digit: string) => void;
  readonly onDelete: () => void;
  /** The key in the lower corner, such as the fingerprint; it works also while the pad is off. */
  readonly extraKey?: { readonly icon: IconShape; readonly label: string; readonly onPress: () => void };
  readonly isEnabled?: boolean;
}

/** The keys for a passcode. Who owns it keeps the digits. */
export function PasscodeDigitPad({ onDigit, onDelete, extraKey, isEnabled = true }: PasscodeDigitPadProps) {
  const digitKey = (digit: string) => (
    <Key key={digit} isEnabled={isEnabled} onPress={() => onDigit(digit)}>
      {digit}
    </Key>
  );
  return (
    <div class="digit-pad" dir="ltr">
      {[...'123456789'].map(digitKey)}
      {extraKey ? (
        <Pressable class="digit-key digit-pad-icon" aria-label={extraKey.label} onPress={extraKey.onPress}>
          <Icon icon={extraKey.icon} size={26} />
        </Pressable>
      ) : (
        <span />
      )}
      {digitKey('0')}
      <Key label={texts.value.commonDelete} isEnabled={isEnabled} onPress={onDelete}>
        <Icon icon={erase} size={26} />
      </Key>
    </div>
  );
}

interface KeyProps {
  /** For a key that shows no digit. */
  readonly label?: string;
  readonly isEnabled: boolean;
  readonly onPress: () => void;
  readonly children: ComponentChild;
}

const lit = 'color-mix(in srgb, var(--color-on-surface) 26%, transparent)';

/**
 * People type with both thumbs, and the next one is often down before the first is up. Browsers make no click of that, so
 * each finger counts by itself, in the order in which they come down.
 */
function Key({ label, isEnabled, onPress, children }: KeyProps) {
  const hasCounted = useRef(false);
  const press = () => {
    hapticTapIfEnabled();
    onPress();
  };
  return (
    <button
      type="button"
      class={label ? 'digit-key digit-pad-icon' : 'digit-key'}
      aria-label={label}
      disabled={!isEnabled}
      onPointerDown={(event) => {
        hasCounted.current = true;
        if (!label) animateOnce(event.currentTarget, { backgroundColor: lit, offset: 0 }, 400);
        press();
      }}
      onClick={(event) => {
        const isFromKeyboard = event.detail === 0; // Or from a screen reader.
        if (isFromKeyboard || !hasCounted.current) press();
        hasCounted.current = false;
      }}
    >
      {children}
    </button>
  );
}
