import { texts } from '#l10n';
import { errorText } from '#platform';
import { ActivityIndicator, Button, EmptyState } from '#ui_kit';
import type { ScheduleState } from '../state/ScheduleState';

/** Stands in the place of the entries until they are read, and tells when they cannot be. */
export function ScheduleLoading({ state: { days } }: { readonly state: ScheduleState }) {
  const error = days.error.value;
  if (error === null) return <ActivityIndicator isCentred />;
  const { notesCouldNotBeOpened, reload } = texts.value;
  return (
    <EmptyState
      title={notesCouldNotBeOpened}
      message={errorText(error)}
      action={<Button label={reload} onPress={() => void days.load()} />}
    />
  );
}
