import { signal } from '@preact/signals';
import type { Preferences } from '#platform';
import { pauseAllMediaPlayback, registerPlaybackStopper } from './mediaPlayback';

const soundKey = 'card_media_preview.video_sound_enabled_v1';

/** The video that the viewer shows now. Only this one is loaded. */
export class ViewerVideo {
  readonly player = signal<HTMLVideoElement | null>(null);
  readonly hasFailed = signal(false);
  private takeBack = () => {};

  constructor(private readonly preferences: Preferences) {}

  /** Whether videos are heard; chosen once for all of them. */
  get hasSound(): boolean {
    return this.preferences.getBoolean(soundKey) ?? false;
  }

  toggleSound(): void {
    const hasSound = !this.hasSound;
    this.preferences.setBoolean(soundKey, hasSound);
    const player = this.player.peek();
    if (player) player.muted = !hasSound;
  }

  /** Plays inside the frame as soon as the file's address is there. */
  async start(frame: HTMLElement, address: Promise<string | null>): Promise<void> {
    this.stop();
    const player = document.createElement('video');
    Object.assign(player, { playsInline: true, muted: !this.hasSound, preload: 'auto' });
    this.player.value = player;
    this.takeBack = registerPlaybackStopper(() => player.pause());
    const url = await address;
    if (this.player.peek() !== player) return;
    player.addEventListener('error', () => this.fail(player));
    if (!url) return this.fail(player);
    pauseAllMediaPlayback();
    player.src = url;
    frame.replaceChildren(player);
    await player.play().catch(() => {}); // The user can start it, too.
  }

  stop(): void {
    this.takeBack();
    const player = this.player.peek();
    player?.pause();
    player?.removeAttribute('src');
    player?.remove();
    this.player.value = null;
    this.hasFailed.value = false;
  }

  private fail(player: HTMLVideoElement): void {
    if (this.player.peek() === player && player.getAttribute('src') !== '') this.hasFailed.value = true;
  }
}
