import './MediaViewer.css';
import close from 'icon:ic:round-close';
import more from 'icon:ic:round-more-horiz';
import soundOff from 'icon:ic:round-volume-off';
import soundOn from 'icon:ic:round-volume-up';
import { useSignal } from '@preact/signals';
import { useLayoutEffect, useMemo, useRef } from 'preact/hooks';
import type { CardMessage } from '#features/cards/core';
import { texts } from '#l10n';
import { IconButton, type OpenPage, usePressAndHold } from '#ui_kit';
import type { AttachmentItemActions } from './AttachmentItemActions';
import type { AttachmentViewServices } from './AttachmentViewServices';
import type { MediaAddresses } from './MediaAddresses';
import { MediaPager } from './MediaPager';
import { showAttachmentActions } from './showAttachmentActions';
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
  const t = texts.value;
  const host = useRef<HTMLDivElement>(null);
  const pager = useSignal<MediaPager | null>(null);
  const next = useRef<() => unknown>(undefined);
  const video = useMemo(() => new ViewerVideo(services.preferences), [services]);

  useLayoutEffect(() => {
    if (!host.current) return;
    const onClosed = () => page.close(next.current);
    const opened = new MediaPager(host.current, { items, firstIndex, addresses, video, findOrigin, onClosed });
    pager.value = opened;
    opened.open();
    const letBackClose = page.interceptBack(() => {
      opened.close();
      return true;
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
  const press = usePressAndHold(() => void openActions());

  const isHidden = !pager.value?.isAtRest.value;
  return (
    <div class="media-viewer">
      <div ref={host} {...press} />
      <div class="media-viewer-bar" data-hidden={isHidden}>
        <IconButton icon={close} label={t.close} onPress={() => pager.value?.close()} />
        {video.player.value && !video.hasFailed.value && (
          <IconButton
            icon={video.hasSound ? soundOn : soundOff}
            label={t.sound}
            aria-pressed={video.hasSound}
            onPress={() => video.toggleSound()}
          />
        )}
        <IconButton icon={more} label={t.moreActions} onPress={() => void openActions()} />
      </div>
    </div>
  );
}
