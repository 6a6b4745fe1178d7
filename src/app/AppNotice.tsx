import './AppNotice.css';
import type { ComponentChild } from 'preact';
import { texts } from '#l10n';
import { errorText } from '#platform';
import { Button } from '#ui_kit';
import { OpenObstacle } from './OpenObstacle';

interface AppNoticeProps {
  readonly title: string;
  readonly text: string;
  readonly children: ComponentChild;
}

/** Fills the screen when there is nothing else to show. */
export function AppNotice({ title, text, children }: AppNoticeProps) {
  return (
    <main class="app-notice">
      <h1 class="text-headline">{title}</h1>
      <p class="text-body-large text-secondary">{text}</p>
      {children}
    </main>
  );
}

/** Says why the notes are not shown. Without `onRetry` the whole page starts anew. */
export function FailureNotice({ error, onRetry }: { readonly error: unknown; readonly onRetry?: () => void }) {
  const t = texts.value;
  return (
    <AppNotice
      title={t.notesCouldNotBeOpened}
      text={error instanceof OpenObstacle ? t[error.textKey] : errorText(error)}
    >
      <Button label={t.reload} onPress={onRetry ?? (() => location.reload())} />
    </AppNotice>
  );
}
