import './ReferencePreviewPage.css';
import remove from 'icon:ic:outline-link-off';
import locate from 'icon:ic:outline-my-location';
import type { CardMessageReference } from '#features/cards/core';
import { texts } from '#l10n';
import { Button, type Navigator, type OpenPage } from '#ui_kit';
import { referenceLabel } from './messageLabel';

type ReferenceViewerResult = 'locate' | 'removeReference';

/** Shows a quoted message on a page of its own; undefined when the user only looked at it. */
export function showReferencePreview(
  navigator: Navigator,
  reference: CardMessageReference,
  canLocate: boolean,
): Promise<ReferenceViewerResult | undefined> {
  return navigator.push<ReferenceViewerResult>((page) => (
    <ReferencePreviewPage reference={reference} canLocate={canLocate} page={page} />
  ));
}

interface ReferencePreviewPageProps {
  readonly reference: CardMessageReference;
  readonly canLocate: boolean;
  readonly page: OpenPage<ReferenceViewerResult>;
}

function ReferencePreviewPage({ reference, canLocate, page }: ReferencePreviewPageProps) {
  const t = texts.value;
  return (
    <main class="reference-preview">
      <button type="button" class="reference-preview-outside" aria-label={t.close} onClick={() => page.close()} />
      <div class="reference-preview-scroller">
        <p class="reference-preview-text" dir="auto">
          {referenceLabel(reference)}
        </p>
      </div>
      <div class="reference-preview-actions">
        {canLocate && (
          <Button icon={locate} look="tinted" label={t.locateOriginalContent} onPress={() => page.close('locate')} />
        )}
        <span class="reference-preview-space" />
        <Button
          icon={remove}
          look="tinted"
          isDestructive
          label={t.removeQuote}
          onPress={() => page.close('removeReference')}
        />
      </div>
    </main>
  );
}
