import './LockScreen.css';
import lockIcon from 'icon:f7:lock-fill';
import fingerprint from 'icon:ic:round-fingerprint';
import refresh from 'icon:ic:round-refresh';
import { useEffect, useRef } from 'preact/hooks';
import { allTexts } from '#l10n/later';
import { hapticTapIfEnabled, Icon, IconLabelChip } from '#ui_kit';
import type { LockScreenState } from './LockScreenState';
import { PasscodePad } from './PasscodePad';
import { typeByKey } from './typeByKey';

/** Asks for the passcode, and for the device's owner where the user wants that. */
export function LockScreen({ state }: { readonly state: LockScreenState }) {
  const t = allTexts.value;
  const { lock, entry } = state;
  const swipe = useSwipeUp(() => {
    if (!lock.canUseBiometrics) return;
    hapticTapIfEnabled();
    void state.askOwner();
  });
  useEffect(() => state.start(), [state]);
  useEffect(() => takeKeys(state), [state]);
  const askOwner = { icon: fingerprint, label: t.biometricsLabel, onPress: () => void state.askOwner() };
  const retry = <IconLabelChip icon={refresh} label={t.tapToRetry} onPress={() => void state.askOwner()} />;

  return (
    <main class="lock-screen-content" {...swipe}>
      <header class="lock-screen-head">
        <div class="lock-screen-symbol">
          <Icon icon={lockIcon} size={34} />
        </div>
        <h1 class="text-title-large">{t.appIsLocked}</h1>
        <p class="lock-screen-hint text-body text-secondary">{hintOf(state)}</p>
      </header>
      <PasscodePad
        entry={entry}
        onDigit={(digit) => state.type(digit)}
        wait={lock.lockout.secondsLeft.value}
        hint={state.canRetry.value ? retry : state.isUnavailable.value && t.biometricNotAvailable(t.biometricsLabel)}
        {...(lock.canUseBiometrics && { extraKey: askOwner })}
      />
    </main>
  );
}

function hintOf({ lock, canRetry, isUnavailable }: LockScreenState): string {
  const t = allTexts.value;
  if (!lock.canUseBiometrics || isUnavailable.value) return t.enterYourSixDigitPasscode;
  if (lock.isAuthenticating) return t.biometricAuthenticatingOrPasscode(t.biometricsLabel);
  if (canRetry.value) return t.swipeUpAnywhereToRetryBiometric(t.biometricsLabel);
  return t.biometricWillTryFirst(t.biometricsLabel);
}

/** Nothing behind the lock hears the keys. */
function takeKeys(state: LockScreenState): () => void {
  const typist = { type: (digits: string) => state.type(digits), erase: () => state.entry.erase() };
  const onKeyDown = (event: KeyboardEvent) => {
    event.stopPropagation();
    typeByKey(typist, event);
  };
  addEventListener('keydown', onKeyDown, true);
  return () => removeEventListener('keydown', onKeyDown, true);
}

const leastPixels = 54;
const longestMillis = 900;
const steepness = 1.15;

function useSwipeUp(onSwipe: () => void) {
  const start = useRef<PointerEvent | null>(null);
  return {
    onPointerDown: (event: PointerEvent) => {
      start.current = event;
    },
    onPointerUp: (event: PointerEvent) => {
      if (!start.current) return;
      const { clientX, clientY, timeStamp } = start.current;
      const up = clientY - event.clientY;
      const aside = Math.abs(event.clientX - clientX);
      if (up > leastPixels && up >= steepness * aside && event.timeStamp - timeStamp <= longestMillis) onSwipe();
      start.current = null;
    },
  };
}
