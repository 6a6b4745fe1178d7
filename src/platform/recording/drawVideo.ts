const pauseMillis = 50;
const mostTries = 60;
/** The scene may be dark. */
const mostBlackTries = 8;

/**
 * What a video shows now, no wider than asked for; null when no picture comes. iPhones announce one before it can be drawn,
 * and until then leave the canvas clear or make it black.
 */
export async function drawVideo(
  video: HTMLVideoElement,
  mostWidth = Number.POSITIVE_INFINITY,
): Promise<OffscreenCanvas | null> {
  const canvas = new OffscreenCanvas(1, 1);
  let blackTries = 0;
  for (let tries = 0; tries < mostTries; tries++) {
    const look = draw(video, canvas, mostWidth);
    if (look === 'black') blackTries++;
    if (look === 'coloured' || blackTries === mostBlackTries) return canvas;
    await new Promise((resolve) => setTimeout(resolve, pauseMillis));
  }
  return null;
}

/** Tells by the middle row what came of it. */
function draw(video: HTMLVideoElement, canvas: OffscreenCanvas, mostWidth: number): 'clear' | 'black' | 'coloured' {
  const context = canvas.getContext('2d', { willReadFrequently: true });
  const { videoWidth, videoHeight } = video;
  if (!context || !videoWidth) return 'clear';
  canvas.width = Math.min(mostWidth, videoWidth);
  canvas.height = Math.round((videoHeight * canvas.width) / videoWidth) || 1;
  context.drawImage(video, 0, 0, canvas.width, canvas.height);
  const { data } = context.getImageData(0, Math.floor(canvas.height / 2), canvas.width, 1);
  if (data.some((value, place) => place % 4 < 3 && value > 0)) return 'coloured';
  return data.some((value) => value > 0) ? 'black' : 'clear';
}
