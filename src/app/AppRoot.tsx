import type { ReadonlySignal } from '@preact/signals';
import { useErrorBoundary } from 'preact/hooks';
import { texts } from '#l10n';
import type { StoreOwnership } from '#platform';
import { Button, type Navigator, NavigatorView } from '#ui_kit';
import { AppNotice, FailureNotice } from './AppNotice';
import type { Store } from './store/openStore';

interface AppRootProps {
  readonly ownership: StoreOwnership<Store>;
  readonly navigator: Navigator;
  /** The notes take long to open. */
  readonly isLate: ReadonlySignal<boolean>;
}

/** The open pages, or the reason why there are none. */
export function AppRoot({ ownership, navigator, isLate }: AppRootProps) {
  const [broken] = useErrorBoundary((error) => console.error(error));
  const isElsewhere = ownership.place.value === 'elsewhere';
  const openError = ownership.openError.value;

  const t = texts.value;
  if (isElsewhere) {
    return (
      <AppNotice title={t.openInAnotherTab} text={t.openInAnotherTabHint}>
        <Button label={t.useHere} isDisabled={ownership.isTakingOver.value} onPress={() => ownership.takeOver()} />
      </AppNotice>
    );
  }
  if (broken) return <FailureNotice error={broken} />;
  const hasPage = navigator.layers.value.length > 0; // One that offers more than another try.
  if (openError && !hasPage) return <FailureNotice error={openError} onRetry={() => ownership.retry()} />;
  // A large store may need that long, so it goes on opening; what is cut off begins again, and nothing of it is lost.
  if (isLate.value) {
    return (
      <AppNotice title={t.notesOpenSlowly} text={t.notesOpenSlowlyHint}>
        <Button label={t.reload} onPress={() => location.reload()} />
      </AppNotice>
    );
  }
  return <NavigatorView navigator={navigator} />;
}
