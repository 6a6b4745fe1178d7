import { signal } from '@preact/signals';
import type { CardMessage } from '#features/cards/core';
import type { Preferences } from '#platform';
import { pauseAllMediaPlayback, registerPlaybackStopper } from '../voice/mediaPlayback';
import type { MediaAddresses } from './MediaAddresses';

const soundKey = 'card_media_preview.video_sound_enabled_v1';

/** The video that the viewer shows now. Only this one is loaded. */
export class ViewerVideo {
  readonly player = signal<HTMLVideoElement | null>(null);
  /** Why the user sees no video. */
  readonly failure = signal<'missing' | 'unplayable' | null>(null);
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

  /** Plays inside the frame as soon as the file is there. */
  async start(frame: HTMLElement, item: CardMessage, addresses: MediaAddresses): Promise<void> {
    this.stop();
    const player = document.createElement('video');
    Object.assign(player, { playsInline: true, muted: !this.hasSound, preload: 'auto' });
    this.player.value = player;
    this.takeBack = registerPlaybackStopper(() => player.pause());
    let url = await addresses.fetched(item);
    if (this.player.peek() !== player) return;
    if (!url) {
      this.failure.value = 'missing';
      url = await addresses.awaited(item);
      if (!url || this.player.peek() !== player) return;
      this.failure.value = null;
    }
    player.addEventListener('error', () => {
      if (this.player.peek() === player) this.failure.value = 'unplayable';
    });
    player.addEventListener('loadeddata', () => {
      player.dataset.shown = '';
    });
    pauseAllMediaPlayback();
    player.src = url;
    frame.replaceChildren(player);
    await player.play().catch(() => {}); // The user can start it, too.
  }

  stop(): void {
    this.takeBack();
    const player = this.player.peek();
    this.player.value = null;
    this.failure.value = null;
    player?.pause();
    player?.removeAttribute('src');
    player?.remove();
  }
}
