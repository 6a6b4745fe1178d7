import { keepScreenOn } from './keepScreenOn';
import { openMediaStream } from './openMediaStream';
import type { Recorder, RecordingOptions, SoundRecording } from './Recorder';
import { recordStream } from './recordStream';

const types = ['audio/mp4;codecs=mp4a.40.2', 'audio/mp4', 'audio/webm;codecs=opus', 'audio/ogg;codecs=opus'];
const audio = { channelCount: 1, autoGainControl: false, echoCancellation: false, noiseSuppression: true };

export class WebRecorder implements Recorder {
  async start({
    mostBytes,
    signal,
    onInterrupted,
    onPiece,
    onEnded,
  }: RecordingOptions): Promise<SoundRecording | null> {
    const microphone = new AbortController();
    const stream = await openMediaStream({ audio }, AbortSignal.any([signal, microphone.signal]));
    if (!stream) return null;
    const options = { audioBitsPerSecond: 64_000 };
    const { recorder, finish } = recordStream(stream, types, options, mostBytes, onPiece);
    const meter = new LevelMeter(stream);
    microphone.signal.addEventListener('abort', () => meter.close()); // Once, however often it is ended.
    const end = () => microphone.abort();
    signal.addEventListener('abort', end, { once: true });
    keepScreenOn(AbortSignal.any([signal, microphone.signal]));
    for (const track of stream.getAudioTracks()) {
      track.onmute = () => {
        if (recorder.state === 'recording') recorder.pause();
        onInterrupted(true);
      };
      track.onunmute = () => {
        if (recorder.state === 'paused') recorder.resume();
        onInterrupted(false);
      };
    }
    recorder.addEventListener('stop', onEnded);
    return { level: () => meter.level(), finish: () => finish().finally(end) };
  }
}

class LevelMeter {
  private readonly context = new AudioContext();
  private readonly analyser = new AnalyserNode(this.context, { fftSize: 1024 });
  private readonly samples = new Float32Array(this.analyser.fftSize);

  constructor(stream: MediaStream) {
    this.context.createMediaStreamSource(stream).connect(this.analyser);
  }

  level(): number {
    this.analyser.getFloatTimeDomainData(this.samples);
    const power = this.samples.reduce((sum, sample) => sum + sample * sample, 0) / this.samples.length;
    return 10 * Math.log10(power);
  }

  close(): void {
    void this.context.close();
  }
}
