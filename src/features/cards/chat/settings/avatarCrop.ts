interface Size {
  readonly width: number;
  readonly height: number;
}

/** How far the picture's middle lies from the frame's, in pixels of the screen. */
export interface CropOffset {
  readonly x: number;
  readonly y: number;
}

export const avatarPixels = 640;

/** Screen pixels for one of the picture's; at zoom 1 it just covers the frame. */
function cropScale(picture: Size, side: number, zoom: number): number {
  return Math.max(side / picture.width, side / picture.height) * zoom;
}

/** Keeps the frame full of picture. */
export function clampCropOffset(offset: CropOffset, picture: Size, side: number, zoom: number): CropOffset {
  const scale = cropScale(picture, side, zoom);
  const within = (value: number, length: number) => {
    const most = Math.max(0, (length * scale - side) / 2);
    return Math.min(Math.max(value, -most), most);
  };
  return { x: within(offset.x, picture.width), y: within(offset.y, picture.height) };
}

/** The square of the picture that stands in the frame, in its own pixels. */
export function cropSquare(offset: CropOffset, picture: Size, side: number, zoom: number) {
  const scale = cropScale(picture, side, zoom);
  const size = Math.min(side / scale, picture.width, picture.height);
  const start = (length: number, shift: number) => {
    return Math.min(Math.max((length - size) / 2 - shift / scale, 0), length - size);
  };
  return { left: start(picture.width, offset.x), top: start(picture.height, offset.y), size };
}
