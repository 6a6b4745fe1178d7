import './AppRoot.css';
import type { ComponentChild } from 'preact';
import { texts } from '#l10n';
import type { StoreOwnership } from '#platform';
import { Button, type Navigator, NavigatorView } from '#ui_kit';
import type { Store } from './openStore';

interface AppRootProps {
  readonly ownership: StoreOwnership<Store>;
  readonly navigator: Navigator;
}

/** The open pages, or the reason why there are none. */
export function AppRoot({ ownership, navigator }: AppRootProps) {
  const t = texts.value;
  if (ownership.place.value === 'elsewhere') {
    return (
      <Notice title={t.openInAnotherTab} text={t.openInAnotherTabHint}>
        <Button label={t.useHere} onPress={() => ownership.takeOver()} />
      </Notice>
    );
  }
  const error = ownership.openError.value;
  if (error) {
    return (
      <Notice title={t.notesCouldNotBeOpened} text={error instanceof Error ? error.message : String(error)}>
        <Button label={t.reload} onPress={() => void ownership.retry()} />
      </Notice>
    );
  }
  return <NavigatorView navigator={navigator} />;
}

interface NoticeProps {
  readonly title: string;
  readonly text: string;
  readonly children: ComponentChild;
}

function Notice({ title, text, children }: NoticeProps) {
  return (
    <main class="app-notice">
      <h1 class="text-headline">{title}</h1>
      <p class="text-body-large text-secondary">{text}</p>
      {children}
    </main>
  );
}
