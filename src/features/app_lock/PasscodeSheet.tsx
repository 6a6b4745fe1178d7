import './PasscodeSheet.css';
import close from 'icon:ic:round-close';
import { useLayoutEffect } from 'preact/hooks';
import { allTexts } from '#l10n/later';
import { IconButton, Sheet, textScale } from '#ui_kit';
import type { PasscodeEntry } from './PasscodeEntry';
import { PasscodePad } from './PasscodePad';
import { typeByKey } from './typeByKey';

/** In pixels at the usual text size. With less height the keys come first. */
const roomForHint = 340;

interface PasscodeSheetProps {
  readonly title: string;
  readonly hint: string;
  readonly entry: PasscodeEntry;
  readonly wait?: number;
  readonly onClose: () => void;
}

export function PasscodeSheet({ title, hint, entry, wait = 0, onClose }: PasscodeSheetProps) {
  const isWaiting = wait > 0;
  // At once: whoever types on while the title changes goes on here.
  useLayoutEffect(() => {
    if (isWaiting) return;
    const onKeyDown = (event: KeyboardEvent) => typeByKey(entry, event);
    document.addEventListener('keydown', onKeyDown);
    return () => document.removeEventListener('keydown', onKeyDown);
  }, [entry, isWaiting]);
  const hasRoom = innerHeight > roomForHint * textScale();
  const closeButton = <IconButton icon={close} label={allTexts.value.close} onPress={onClose} />;
  return (
    <Sheet title={title} action={closeButton} onClose={onClose}>
      <div class="passcode-sheet">
        <p class={hasRoom ? 'passcode-sheet-hint text-body text-secondary' : 'visually-hidden'} aria-live="polite">
          {hint}
        </p>
        <PasscodePad entry={entry} wait={wait} />
      </div>
    </Sheet>
  );
}
