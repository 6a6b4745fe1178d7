import { signal } from '@preact/signals';
import { type CardVoiceAttachment, normalizeBlobHash } from '#features/cards/core';
import type { FileStore } from '#platform';
import { pauseAllMediaPlayback, registerPlaybackStopper } from './mediaPlayback';

export type Recording = Pick<CardVoiceAttachment, 'localPath' | 'blobHash' | 'mimeType'> &
  Partial<Pick<CardVoiceAttachment, 'durationMs'>>;

/** One recording that is played where it is shown. Another player that starts sets it back to its beginning. */
export class VoicePlayback {
  readonly isPlaying = signal(false);
  /** How much was played, from 0 to 1. */
  readonly progress = signal(0);
  private audio: HTMLAudioElement | null = null;
  private url: string | null = null;
  private isStarting = false;
  private isClosed = false;
  private readonly unregister: () => void;

  constructor(
    private readonly files: Pick<FileStore, 'acquireUrl' | 'releaseUrl'>,
    private readonly recording: Recording,
  ) {
    this.unregister = registerPlaybackStopper(this.stop);
  }

  /** Plays or pauses. False when the file is not here; fails when the browser cannot play it. */
  async toggle(): Promise<boolean> {
    if (this.isStarting) return true;
    if (this.isPlaying.peek()) {
      this.audio?.pause();
      return true;
    }
    this.isStarting = true;
    try {
      const audio = this.audio ?? (await this.open());
      if (!audio || this.isClosed) return audio !== null;
      pauseAllMediaPlayback(this.stop);
      await audio.play();
      return true;
    } finally {
      this.isStarting = false;
    }
  }

  readonly stop = (): void => {
    if (!this.audio) return;
    this.audio.pause();
    this.audio.currentTime = 0;
    this.progress.value = 0;
  };

  close(): void {
    this.isClosed = true;
    this.unregister();
    this.audio?.pause();
    this.audio?.removeAttribute('src');
    this.release();
  }

  private async open(): Promise<HTMLAudioElement | null> {
    const audio = new Audio();
    audio.load(); // While the tap counts: an iPhone plays only what one has touched, and the file may take longer.
    const { localPath, blobHash, mimeType } = this.recording;
    const hash = normalizeBlobHash(blobHash);
    this.url = hash && (await this.files.acquireUrl(hash, mimeType ?? ''));
    const source = this.url ?? (localPath?.startsWith('blob:') ? localPath : null);
    if (this.isClosed) this.release();
    if (!source || this.isClosed) return null;
    audio.src = source;
    const follow = () => {
      this.isPlaying.value = !audio.paused;
      this.progress.value = this.playedPart(audio);
    };
    for (const event of ['play', 'pause', 'timeupdate', 'seeked']) audio.addEventListener(event, follow);
    audio.addEventListener('ended', this.stop);
    this.audio = audio;
    return audio;
  }

  private playedPart({ currentTime, duration }: HTMLAudioElement): number {
    // What was recorded in pieces does not know its length.
    const seconds = Number.isFinite(duration) ? duration : (this.recording.durationMs ?? 0) / 1000;
    return seconds > 0 ? Math.min(currentTime / seconds, 1) : 0;
  }

  private release(): void {
    if (this.url) this.files.releaseUrl(this.url);
    this.url = null;
  }
}
