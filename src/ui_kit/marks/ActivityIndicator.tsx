import './ActivityIndicator.css';
import { texts } from '#l10n';

/** Turns while something is awaited. Appears a moment later, so that a short wait shows nothing. */
export function ActivityIndicator({ isCentred = false }: { readonly isCentred?: boolean }) {
  return (
    <div class="activity-indicator" data-centred={isCentred} role="progressbar" aria-label={texts.value.inProgress} />
  );
}
