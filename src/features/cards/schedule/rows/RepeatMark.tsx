import repeat from 'icon:ic:round-repeat';
import { allTexts } from '#l10n/later';
import { Icon } from '#ui_kit';

/** It comes again after this. */
export function RepeatMark({ size = 12 }: { readonly size?: number }) {
  return (
    <>
      <Icon icon={repeat} size={size} />
      <span class="visually-hidden">{allTexts.value.reminderRepeat}</span>
    </>
  );
}
