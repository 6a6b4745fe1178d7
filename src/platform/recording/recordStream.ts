interface StreamRecording {
  readonly recorder: MediaRecorder;
  /** What was recorded, once the recorder has stopped. */
  readonly finish: () => Promise<Blob>;
}

const pieceMillis = 1000;

/** Records piece by piece and stops before it gets larger than allowed. */
export function recordStream(
  stream: MediaStream,
  types: readonly string[],
  options: MediaRecorderOptions,
  mostBytes: number,
  onPiece: (piece: Blob) => void = () => {},
): StreamRecording {
  const mimeType = types.find((type) => MediaRecorder.isTypeSupported(type));
  const recorder = new MediaRecorder(stream, { ...options, ...(mimeType && { mimeType }) });
  const pieces: Blob[] = [];
  let size = 0;
  let largest = 0;
  recorder.ondataavailable = ({ data }) => {
    pieces.push(data);
    onPiece(data);
    size += data.size;
    largest = Math.max(largest, data.size);
    const end = 2 * largest; // It comes after one more piece at most, and adds a list of all pieces.
    if (size + end > mostBytes && recorder.state !== 'inactive') recorder.stop();
  };
  const isStopped = new Promise<void>((resolve, reject) => {
    recorder.onstop = () => resolve();
    recorder.onerror = (event) => reject(Reflect.get(event, 'error') ?? new Error('The recording failed'));
  });
  isStopped.catch(() => {}); // Whoever finishes the recording learns of it.
  recorder.start(pieceMillis);
  const finish = async () => {
    if (recorder.state !== 'inactive') recorder.stop();
    await isStopped;
    return new Blob(pieces, { type: recorder.mimeType });
  };
  return { recorder, finish };
}
