import { useErrorBoundary, useLayoutEffect } from 'preact/hooks';
import { texts } from '#l10n';
import type { StoreOwnership } from '#platform';
import { Button, type Navigator, NavigatorView } from '#ui_kit';
import { AppNotice, FailureNotice } from './AppNotice';
import { removeFirstFrame } from './firstFrame';
import type { Store } from './openStore';

interface AppRootProps {
  readonly ownership: StoreOwnership<Store>;
  readonly navigator: Navigator;
}

/** The open pages, or the reason why there are none. */
export function AppRoot({ ownership, navigator }: AppRootProps) {
  const [broken] = useErrorBoundary((error) => console.error(error));
  const isElsewhere = ownership.place.value === 'elsewhere';
  const openError = ownership.openError.value;
  const isEmpty = !broken && !isElsewhere && !openError && navigator.layers.value.length === 0;
  useLayoutEffect(() => {
    if (!isEmpty) removeFirstFrame();
  }, [isEmpty]);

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
  return <NavigatorView navigator={navigator} />;
}
