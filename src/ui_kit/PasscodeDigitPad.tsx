import './PasscodeDigitPad.css';
import erase from 'icon:f7:delete-left';
import { texts } from '#l10n';
import { Icon, type IconShape } from './Icon';
import { Pressable } from './Pressable';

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
    <Pressable key={digit} class="digit-key" disabled={!isEnabled} onPress={() => onDigit(digit)}>
      {digit}
    </Pressable>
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
      <Pressable
        class="digit-key digit-pad-icon"
        aria-label={texts.value.commonDelete}
        disabled={!isEnabled}
        onPress={onDelete}
      >
        <Icon icon={erase} size={26} />
      </Pressable>
    </div>
  );
}
