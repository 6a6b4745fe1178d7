import './CardAvatarCropDialog.css';
import { useSignal } from '@preact/signals';
import { useEffect, useMemo, useRef } from 'preact/hooks';
import { allTexts } from '#l10n/later';
import { Button, CardActionSheetFrame, type Navigator, type OpenPage, showFloatingSnackBar } from '#ui_kit';
import { avatarPixels, type CropOffset, clampCropOffset, cropSquare } from './avatarCrop';

/** Lets the user choose the square part of a picture that becomes an avatar; undefined when they cancelled. */
export async function cropAvatar(navigator: Navigator, file: Blob): Promise<Blob | undefined> {
  const picture = await createImageBitmap(file);
  try {
    return await navigator.push<Blob>((page) => <CardAvatarCropDialog picture={picture} page={page} />, 'dialog');
  } finally {
    picture.close();
  }
}

interface CardAvatarCropDialogProps {
  readonly picture: ImageBitmap;
  readonly page: OpenPage<Blob>;
}

const largestZoom = 4;
/** What a dialog leaves free beside and inside itself. */
const dialogMargins = 88;

function CardAvatarCropDialog({ picture, page }: CardAvatarCropDialogProps) {
  const t = allTexts.value;
  const canvas = useRef<HTMLCanvasElement>(null);
  const side = useMemo(() => Math.min(320, document.documentElement.clientWidth - dialogMargins), []);
  const zoom = useSignal(1);
  const offset = useSignal<CropOffset>({ x: 0, y: 0 });
  const isSaving = useSignal(false);
  const fingers = useRef(new Map<number, { readonly x: number; readonly y: number }>()).current;

  useEffect(() => {
    const context = canvas.current?.getContext('2d');
    if (!canvas.current || !context) return;
    const { left, top, size } = cropSquare(offset.value, picture, side, zoom.value);
    context.imageSmoothingQuality = 'high';
    context.drawImage(picture, left, top, size, size, 0, 0, canvas.current.width, canvas.current.height);
  }, [offset.value, zoom.value]);

  const move = (x: number, y: number, nextZoom = zoom.value) => {
    zoom.value = Math.min(Math.max(nextZoom, 1), largestZoom);
    offset.value = clampCropOffset({ x: offset.value.x + x, y: offset.value.y + y }, picture, side, zoom.value);
  };

  const follow = (event: PointerEvent) => {
    const before = fingers.get(event.pointerId);
    if (!before) return;
    const at = { x: event.clientX, y: event.clientY };
    fingers.set(event.pointerId, at);
    const other = [...fingers].find(([id]) => id !== event.pointerId)?.[1];
    const share = fingers.size; // Each of two fingers moves the picture's middle half as far.
    const stretch = other ? distance(at, other) / Math.max(1, distance(before, other)) : 1;
    move((at.x - before.x) / share, (at.y - before.y) / share, zoom.value * stretch);
  };

  const save = async () => {
    isSaving.value = true;
    const result = await avatarPicture(picture, cropSquare(offset.value, picture, side, zoom.value)).catch(() => null);
    isSaving.value = false;
    if (result) page.close(result);
    else showFloatingSnackBar(t.pictureUnreadable);
  };

  const lift = ({ pointerId }: PointerEvent) => void fingers.delete(pointerId);
  return (
    <CardActionSheetFrame
      title={t.adjustAvatarCropArea}
      message={t.dragAndZoomImageHint}
      actions={[
        <Button key="cancel" label={t.commonCancel} look="tinted" isDisabled={isSaving.value} onPress={page.close} />,
        <Button
          key="save"
          label={isSaving.value ? t.saving : t.commonDone}
          isDisabled={isSaving.value}
          onPress={() => void save()}
        />,
      ]}
    >
      <canvas
        ref={canvas}
        class="avatar-crop"
        width={side * 2}
        height={side * 2}
        style={{ inlineSize: `${side}px`, blockSize: `${side}px` }}
        onPointerDown={(event) => {
          event.currentTarget.setPointerCapture(event.pointerId);
          fingers.set(event.pointerId, { x: event.clientX, y: event.clientY });
        }}
        onPointerMove={follow}
        onPointerUp={lift}
        onPointerCancel={lift}
        onWheel={(event) => {
          event.preventDefault();
          move(0, 0, zoom.value * 1.002 ** -event.deltaY);
        }}
      />
    </CardActionSheetFrame>
  );
}

function distance(
  a: { readonly x: number; readonly y: number },
  b: { readonly x: number; readonly y: number },
): number {
  return Math.hypot(a.x - b.x, a.y - b.y);
}

function avatarPicture(picture: ImageBitmap, square: ReturnType<typeof cropSquare>): Promise<Blob> {
  const canvas = new OffscreenCanvas(avatarPixels, avatarPixels);
  const context = canvas.getContext('2d');
  if (!context) throw new Error('This browser cannot draw pictures');
  context.imageSmoothingQuality = 'high';
  const { left, top, size } = square;
  context.drawImage(picture, left, top, size, size, 0, 0, avatarPixels, avatarPixels);
  return canvas.convertToBlob({ type: 'image/png' });
}
