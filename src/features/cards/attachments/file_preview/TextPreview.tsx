import { useSignal } from '@preact/signals';
import { useEffect } from 'preact/hooks';
import { allTexts } from '#l10n/later';
import { ActivityIndicator } from '#ui_kit';
import type { FilePreviewProps } from './FilePreviewProps';
import { loadTextPreview, type TextPreviewContent } from './loadTextPreview';

export function TextPreview({ hash, files, fallback }: FilePreviewProps) {
  const content = useSignal<TextPreviewContent | 'failed' | null>(null);
  useEffect(() => {
    const load = async () => {
      const file = await files.read(hash);
      content.value = file ? await loadTextPreview(file) : 'failed';
    };
    load().catch(() => {
      content.value = 'failed';
    });
  }, [files, hash]);
  if (content.value === 'failed') return fallback;
  if (!content.value) return <ActivityIndicator isCentred />;
  const { text, isTruncated } = content.value;
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: A keyboard can scroll it then.
    <div class="file-preview-body file-preview-text" tabIndex={0}>
      {isTruncated && <p class="file-preview-note">{allTexts.value.showingFirst256Kb}</p>}
      <pre dir="auto">{text}</pre>
    </div>
  );
}
