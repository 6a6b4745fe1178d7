import './CardMediaGalleryPage.css';
import image from 'icon:ic:outline-image';
import file from 'icon:ic:outline-insert-drive-file';
import voice from 'icon:ic:outline-mic';
import gallery from 'icon:ic:outline-photo-library';
import video from 'icon:ic:outline-videocam';
import noMatch from 'icon:ic:round-search-off';
import { useComputed, useSignal } from '@preact/signals';
import { useEffect, useRef } from 'preact/hooks';
import { kindLabel } from '#features/cards/appearance';
import type { CardMessage } from '#features/cards/core';
import { formatDate } from '#l10n';
import { allTexts } from '#l10n/later';
import { daysBetween, type Time } from '#platform';
import { EmptyState, GroupedPageHeader, IconLabelChip, ItemSearchBar, type OpenPage } from '#ui_kit';
import { arrived } from '../adding/arrivingItems';
import type { AttachmentItemActions } from '../file_preview/AttachmentItemActions';
import type { AttachmentViewServices } from '../file_preview/AttachmentViewServices';
import { pauseAllMediaPlayback } from '../voice/mediaPlayback';
import { CardMediaItem } from './CardMediaItem';
import { type CardMediaDay, type CardMediaKind, cardMediaKinds, galleryItems, mediaDays } from './mediaGallery';
import { openAttachment } from './openAttachment';
import { showAttachmentActions } from './showAttachmentActions';

interface CardMediaGalleryPageProps {
  readonly services: AttachmentViewServices;
  readonly items: readonly CardMessage[];
  readonly place: AttachmentItemActions;
  /** Closes with what the user wants to do on the page below. */
  readonly page: OpenPage<() => unknown>;
}

const kindIcons = { image, video, file, voice } as const;

/** All photos, videos, files and recordings of a card by day. */
export function CardMediaGalleryPage({ services, items, place, page }: CardMediaGalleryPageProps) {
  const t = allTexts.value;
  const scroller = useRef<HTMLDivElement>(null);
  const all = useSignal(galleryItems(items));
  const kind = useSignal<CardMediaKind | null>(null);
  const words = useSignal('');
  const days = useComputed(() => mediaDays(all.value, kind.value, words.value)).value;
  useEffect(() => {
    for (const item of items) void followArrival(item);
  }, [items]);
  async function followArrival(item: CardMessage): Promise<void> {
    const attachment = item.attachment && (await arrived(item.attachment));
    if (attachment === item.attachment) return;
    const now = attachment ? [{ ...item, attachment }] : [];
    all.value = all.value.flatMap((other) => (other.id === item.id ? now : [other]));
  }

  const { locate, quote, remove } = place;
  const actions: AttachmentItemActions = {
    locate, // What it opens lies above, so that Back leads here again.
    quote: quote && ((item) => page.close(() => quote(item))),
    remove:
      remove &&
      (async (item) => {
        const isGone = await remove(item);
        if (isGone) all.value = all.value.filter(({ id }) => id !== item.id);
        return isGone;
      }),
  };
  const open = (item: CardMessage) => {
    const findTile = (id: string) => scroller.current?.querySelector(`[data-media="${CSS.escape(id)}"]`) ?? null;
    return openAttachment(services, item, { items: days.flatMap((day) => day.items), findTile, actions });
  };
  const hold = async (item: CardMessage) => (await showAttachmentActions(services, item, actions))?.();

  const section = (day: CardMediaDay, isVisual: boolean) => {
    const shown = day.items.filter(({ contentType }) => ['image', 'video'].includes(contentType) === isVisual);
    if (shown.length === 0) return null;
    return (
      <ul class={isVisual ? 'media-grid' : 'media-rows'}>
        {shown.map((item) => (
          <CardMediaItem
            key={item.id}
            item={item}
            files={services.files}
            navigator={services.navigator}
            onOpen={(opened) => void open(opened)}
            onHold={(held) => void hold(held)}
          />
        ))}
      </ul>
    );
  };
  return (
    <main class="media-gallery">
      <GroupedPageHeader title={t.attachments} onBack={() => page.close()} />
      {all.value.length === 0 ? (
        <EmptyState icon={gallery} title={t.attachmentsEmpty} />
      ) : (
        // biome-ignore lint/a11y/noStaticElementInteractions: A tap beside the items only stops what plays.
        // biome-ignore lint/a11y/useKeyWithClickEvents: A keyboard stops it with the player's own button.
        <div
          ref={scroller}
          class="media-gallery-scroller"
          onClick={({ target }) => {
            if (!(target as Element).closest('button')) pauseAllMediaPlayback();
          }}
        >
          <div class="media-gallery-kinds">
            {cardMediaKinds.map((choice) => (
              <IconLabelChip
                key={choice}
                icon={kindIcons[choice]}
                label={`${kindLabel(choice)} ${all.value.filter(({ contentType }) => contentType === choice).length}`}
                isSelected={kind.value === choice}
                onPress={() => {
                  pauseAllMediaPlayback();
                  kind.value = kind.value === choice ? null : choice;
                }}
              />
            ))}
          </div>
          <div class="media-gallery-search">
            <ItemSearchBar
              text={words.value}
              resultCount={days.flatMap(({ items }) => items).length}
              hint={t.attachmentsSearchHint}
              onInput={(text) => {
                words.value = text;
              }}
            />
          </div>
          {days.length === 0 && (
            <EmptyState
              icon={words.value.trim() ? noMatch : gallery}
              title={words.value.trim() ? t.attachmentsSearchNoMatch : t.attachmentsEmptyCategory}
            />
          )}
          {days.map((day) => (
            <section key={day.items[0]?.id} class="media-day">
              <h2>{dayLabel(day.day, services.clock.now())}</h2>
              {section(day, true)}
              {section(day, false)}
            </section>
          ))}
        </div>
      )}
    </main>
  );
}

function dayLabel(day: Time, now: Time): string {
  const age = daysBetween(day, now);
  if (age === 0) return allTexts.value.dateToday;
  return age === 1 ? allTexts.value.dateYesterday : formatDate(day, 'yMMMd');
}
