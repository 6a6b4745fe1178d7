import './MediaViewer.css';
import close from 'icon:ic:round-close';
import error from 'icon:ic:round-error-outline';
import more from 'icon:ic:round-more-horiz';
import soundOff from 'icon:ic:round-volume-off';
import soundOn from 'icon:ic:round-volume-up';
import { useSignal } from '@preact/signals';
import { useLayoutEffect, useMemo, useRef } from 'preact/hooks';
import type { CardMessage } from '#features/cards/core';
import { allTexts } from '#l10n/later';
import { Icon, IconButton, type OpenPage, usePressAndHold } from '#ui_kit';
import type { AttachmentItemActions } from '../file_preview/AttachmentItemActions';
import type { AttachmentViewServices } from '../file_preview/AttachmentViewServices';
import { AttachmentTransferBadge } from '../transfers/AttachmentTransferBadge';
import type { MediaAddresses } from './MediaAddresses';
import { MediaPager } from './MediaPager';
import { showAttachmentActions } from './showAttachmentActions';
import { VideoControls } from './VideoControls';
import { ViewerVideo } from './ViewerVideo';

interface MediaViewerProps {
  readonly services: AttachmentViewServices;
  readonly items: readonly CardMessage[];
  readonly firstIndex: number;
  readonly addresses: MediaAddresses;
  readonly findOrigin: (id: string) => Element | null;
  readonly place: AttachmentItemActions;
  /** Closes with what the user wants to do on the page below. */
  readonly page: OpenPage<() => unknown>;
}

/** Photos and videos in full size over the page from which they come. */
export function MediaViewer({ services, items, firstIndex, addresses, findOrigin, place, page }: MediaViewerProps) {
  const t = allTexts.value;
  const host = useRef<HTMLDivElement>(null);
  const pager = useSignal<MediaPager | null>(null);
  const areControlsHidden = useSignal(false);
  const next = useRef<() => unknown>(undefined);
  const video = useMemo(() => new ViewerVideo(services.preferences), [services]);

  useLayoutEffect(() => {
    if (!host.current) return;
    const opened = new MediaPager(host.current, {
      ...{ items, firstIndex, addresses, video, findOrigin },
      onTapVideo: () => {
        areControlsHidden.value = !areControlsHidden.value;
      },
      onClosed: () => page.close(next.current),
    });
    pager.value = opened;
    opened.open();
    const letBackClose = page.interceptBack((wasShown) => {
      if (!wasShown) opened.close();
      return !wasShown;
    });
    return () => {
      letBackClose();
      opened.destroy();
      video.stop();
    };
  }, []);

  const openActions = async () => {
    const item = pager.value?.current.value;
    if (!pager.value || !item) return;
    pager.value.isHeld = true;
    next.current = await showAttachmentActions(services, item, place);
    if (next.current) pager.value?.close();
  };
  const press = usePressAndHold(() => {
    if (!pager.value?.areMoving) void openActions(); // A slow thumb turns the page.
  });

  const player = video.player.value;
  const failure = video.failure.value;
  const isHidden = !pager.value?.isAtRest.value || (player !== null && !failure && areControlsHidden.value);
  const attachment = pager.value?.current.value?.attachment;
  return (
    <div class="media-viewer">
      <div ref={host} {...press} />
      <div class="media-viewer-bar" data-hidden={isHidden}>
        <IconButton icon={close} label={t.close} onPress={() => pager.value?.close()} />
        <AttachmentTransferBadge attachment={attachment ?? null} navigator={services.navigator} />
        {player && !failure && (
          <IconButton
            icon={video.hasSound ? soundOn : soundOff}
            label={t.sound}
            aria-pressed={video.hasSound}
            onPress={() => video.toggleSound()}
          />
        )}
        <IconButton icon={more} label={t.moreActions} onPress={() => void openActions()} />
      </div>
      {failure && (
        <p class="media-viewer-failure" data-hidden={isHidden}>
          <Icon icon={error} size={42} />
          {failure === 'missing' ? t.attachmentNotDownloaded : t.cannotPlayVideo}
        </p>
      )}
      {player && !failure && attachment?.type === 'video' && (
        <VideoControls player={player} durationMs={attachment.durationMs} isHidden={isHidden} />
      )}
    </div>
  );
}
