import { useSignal } from '@preact/signals';
import { useEffect } from 'preact/hooks';
import { ActivityIndicator } from '#ui_kit';
import { convertedPicture } from '../pictures/convertedPicture';
import { useFileUrl } from '../tiles/useFileUrl';
import type { FilePreviewProps } from './FilePreviewProps';
import { ZoomablePicture } from './ZoomablePicture';

interface ShownPicture {
  readonly url: string;
  readonly width: number;
  readonly height: number;
}

export function ImagePreview({ hash, files, fallback }: FilePreviewProps) {
  const storedUrl = useFileUrl(files, hash);
  const picture = useSignal<ShownPicture | 'failed' | null>(null);
  useEffect(() => {
    if (!storedUrl) return;
    let isShown = true;
    let convertedUrl = '';
    const show = (shown: ShownPicture | 'failed') => {
      if (isShown) picture.value = shown;
    };
    const convert = async () => {
      const converted = await convertedPicture(files, hash);
      if (!converted || !isShown) throw new Error('The picture is damaged');
      convertedUrl = URL.createObjectURL(converted);
      return decode(convertedUrl);
    };
    decode(storedUrl)
      .catch(convert)
      .then(show, () => show('failed'));
    return () => {
      isShown = false;
      URL.revokeObjectURL(convertedUrl);
    };
  }, [files, hash, storedUrl]);
  if (picture.value === 'failed') return fallback;
  if (!picture.value) return <ActivityIndicator isCentred />;
  return (
    <div class="file-preview-body">
      <ZoomablePicture {...picture.value} mostZoom={5} />
    </div>
  );
}

async function decode(url: string): Promise<ShownPicture> {
  const image = Object.assign(new Image(), { src: url });
  await image.decode();
  return { url, width: image.naturalWidth, height: image.naturalHeight };
}
