import { useEffect, useErrorBoundary, useLayoutEffect, useState } from 'preact/hooks';
import { texts } from '#l10n';
import type { StoreOwnership } from '#platform';
import { Button, type Navigator, NavigatorView } from '#ui_kit';
import { AppNotice, FailureNotice } from './AppNotice';
import { removeFirstFrame } from './firstFrame';
import type { Store } from './openStore';

const patienceSeconds = 10;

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
  const isLate = useIsLong(isEmpty);
  useLayoutEffect(() => {
    if (!isEmpty || isLate) removeFirstFrame();
  }, [isEmpty, isLate]);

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
  if (isLate) {
    return (
      <AppNotice title={t.notesOpenSlowly} text={t.notesOpenSlowlyHint}>
        <Button label={t.reload} onPress={() => location.reload()} />
      </AppNotice>
    );
  }
  return <NavigatorView navigator={navigator} />;
}

/** Whether it has been true for a while. A phone that sleeps meanwhile counts no seconds. */
function useIsLong(isTrue: boolean): boolean {
  const [seconds, setSeconds] = useState(0);
  useEffect(() => {
    if (!isTrue) return;
    const timer = setInterval(() => setSeconds((before) => Math.min(before + 1, patienceSeconds)), 1000);
    return () => {
      clearInterval(timer);
      setSeconds(0);
    };
  }, [isTrue]);
  return isTrue && seconds === patienceSeconds;
}
