import { useSignal } from '@preact/signals';
import { useEffect } from 'preact/hooks';
import { ActivityIndicator } from '#ui_kit';
import type { FilePreviewProps } from './FilePreviewProps';
import { useFileUrl } from './useFileUrl';
import { ZoomablePicture } from './ZoomablePicture';

export function ImagePreview({ hash, files, fallback }: FilePreviewProps) {
  const url = useFileUrl(files, hash);
  const picture = useSignal<{ readonly width: number; readonly height: number } | 'failed' | null>(null);
  useEffect(() => {
    if (!url) return;
    const image = Object.assign(new Image(), { src: url });
    image.decode().then(
      () => {
        picture.value = { width: image.naturalWidth, height: image.naturalHeight };
      },
      () => {
        picture.value = 'failed';
      },
    );
  }, [url]);
  if (picture.value === 'failed') return fallback;
  if (!url || !picture.value) return <ActivityIndicator isCentred />;
  return (
    <div class="file-preview-body">
      <ZoomablePicture url={url} {...picture.value} mostZoom={5} />
    </div>
  );
}
