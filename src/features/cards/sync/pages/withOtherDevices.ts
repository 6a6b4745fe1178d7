import { signal } from '@preact/signals';
import { texts } from '#l10n';

/** Whether other devices have the same notes, or will hear of changes once synchronisation goes on. */
export const isShared = signal(false);

/** The question before notes are deleted, which happens on all devices. */
export function withOtherDevices(question: string): string {
  return isShared.value ? `${question}\n${texts.value.deletingReachesOthers}` : question;
}
