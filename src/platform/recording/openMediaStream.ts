/**
 * Camera and microphone until the signal ends. When the user allows them only after that, they are let go at once. Null
 * when the user refuses them.
 */
export async function openMediaStream(
  constraints: MediaStreamConstraints,
  signal: AbortSignal,
): Promise<MediaStream | null> {
  try {
    const stream = await navigator.mediaDevices.getUserMedia(constraints);
    const release = () => {
      for (const track of stream.getTracks()) track.stop();
    };
    if (signal.aborted) release();
    signal.throwIfAborted();
    signal.addEventListener('abort', release, { once: true });
    return stream;
  } catch (error) {
    if (error instanceof DOMException && error.name === 'NotAllowedError') return null;
    throw error;
  }
}
