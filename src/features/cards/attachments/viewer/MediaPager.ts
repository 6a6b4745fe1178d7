import 'photoswipe/style.css';
import { signal } from '@preact/signals';
import PhotoSwipe from 'photoswipe';
import type { CardMessage } from '#features/cards/core';
import { allTexts } from '#l10n/later';
import type { MediaAddresses } from './MediaAddresses';
import { type Content, fitToPicture, isHeic, isShown, isVideo, itemOf, slideSize } from './mediaSlides';
import { PagerOrigin } from './PagerOrigin';
import type { ViewerVideo } from './ViewerVideo';

interface PagerOptions {
  readonly items: readonly CardMessage[];
  readonly firstIndex: number;
  readonly addresses: MediaAddresses;
  readonly video: ViewerVideo;
  /** The picture on the page below out of which the item grows and into which it goes back. */
  readonly findOrigin: (id: string) => Element | null;
  readonly onTapVideo: () => void;
  readonly onClosed: () => void;
}

const motionMillis = 300;
/** In pixels per millisecond, from touch to lift. */
const flickSpeed = 0.12;
/** Less is a tap by a thumb that slipped. */
const shortestFlick = 24;
const emptyPicture = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==';

/** Pages of pictures and videos that follow the fingers. */
export class MediaPager {
  readonly current = signal<CardMessage | null>(null);
  /** Neither coming nor going, and not pulled away. */
  readonly isAtRest = signal(false);
  /** The tap that ends a hold does nothing. */
  isHeld = false;
  private readonly pages: PhotoSwipe;
  private readonly origin: PagerOrigin;
  private closesWhenOpen = false;
  private touch: PointerEvent | null = null;

  constructor(
    host: HTMLElement,
    private readonly options: PagerOptions,
  ) {
    const { items, firstIndex } = options;
    this.origin = new PagerOrigin(options.findOrigin);
    const isMirrored = host.matches(':dir(rtl)');
    const shown = isMirrored ? items.toReversed() : items;
    this.pages = new PhotoSwipe({
      dataSource: shown.map((item) => ({
        item,
        ...slideSize(item, this.origin.of({ item })?.querySelector('img')),
        thumbCropped: true,
      })),
      index: isMirrored ? items.length - 1 - firstIndex : firstIndex,
      appendToEl: host,
      bgOpacity: 1,
      spacing: 0.06,
      loop: false,
      wheelToZoom: true,
      preload: [2, 2],
      showAnimationDuration: motionMillis,
      hideAnimationDuration: motionMillis,
      zoomAnimationDuration: motionMillis,
      maxZoomLevel: ({ fit }) => fit * 4,
      secondaryZoomLevel: ({ fit }) => fit * 2.5,
      tapAction: 'close',
      imageClickAction: 'close',
      trapFocus: false,
      returnFocus: false,
      escKey: false, // The navigator has it.
      ...{ arrowPrev: false, arrowNext: false, zoom: false, close: false, counter: false },
    });
    this.showContents();
    this.followMotion();
  }

  /** They follow a finger at this moment. */
  get areMoving(): boolean {
    return this.pages.gestures.isDragging;
  }

  open(): void {
    this.pages.init();
    this.pages.element?.getBoundingClientRect(); // A browser too busy to draw would leave the growing out.
    this.pages.element?.setAttribute('aria-label', allTexts.value.attachments);
  }

  /** The item goes back to its place; `onClosed` follows. */
  close(): void {
    const { opener, mainScroll } = this.pages;
    if (mainScroll.isShifted()) mainScroll.moveIndexBy(0); // Whoever leaves while a page comes in has seen that one.
    if (opener.isOpening) this.closesWhenOpen = true;
    else this.pages.close();
  }

  /** Without any motion. */
  destroy(): void {
    this.origin.reveal();
    if (this.pages.opener.isOpening) this.closesWhenOpen = true;
    else if (!this.pages.isDestroying) this.pages.destroy();
  }

  private showContents(): void {
    const { pages } = this;
    const { addresses, video } = this.options;
    pages.addFilter('placeholderSrc', (_, { data }) => addresses.knownSmall(itemOf(data)) ?? emptyPicture);
    pages.addFilter('useContentPlaceholder', () => true);
    pages.addFilter('isKeepingPlaceholder', (isKept, { data }) => isKept || isVideo(data));
    pages.addFilter('contentErrorElement', (element, { data }) => {
      element.textContent = data.isMissing
        ? allTexts.value.attachmentNotDownloaded
        : allTexts.value.couldNotPreviewImage;
      return element;
    });
    pages.on('contentLoad', (event) => {
      const { content } = event;
      const { element: placeholder } = content.placeholder ?? {};
      void addresses.small(itemOf(content.data)).then((url) => {
        if (url && placeholder instanceof HTMLImageElement && placeholder.src === emptyPicture) placeholder.src = url;
      });
      if (!isVideo(content.data)) return;
      event.preventDefault();
      content.element ??= Object.assign(document.createElement('div'), { className: 'pswp__content' });
    });
    pages.on('contentLoadImage', (event) => {
      event.preventDefault();
      void this.loadPicture(event.content);
    });
    pages.on('contentActivate', ({ content }) => {
      const { data, element } = content;
      const item = itemOf(data);
      this.current.value = item;
      if (isVideo(data) && element) void video.start(element, item, addresses);
      if (data.isUnknownHere) void this.convert(content);
    });
    pages.on('contentDeactivate', ({ content }) => {
      if (isVideo(content.data)) video.stop();
    });
  }

  private async loadPicture(content: Content): Promise<void> {
    const { addresses, items } = this.options;
    const image = content.element;
    if (!(image instanceof HTMLImageElement)) return;
    content.state = 'loading';
    const item = itemOf(content.data);
    const { attachmentImage, oneOfSeveral } = allTexts.value;
    image.alt =
      items.length > 1 ? oneOfSeveral(attachmentImage, items.indexOf(item) + 1, items.length) : attachmentImage;
    const found = await Promise.all([addresses.full(item), addresses.small(item)]);
    content.data.isMissing = !found.some(Boolean);
    for (const url of found) {
      if (!url || !(await isShown(image, url))) continue;
      fitToPicture(this.pages, content, image);
      content.onLoaded();
      const whole = found[0] ?? (await addresses.fetched(item)) ?? (await addresses.awaited(item));
      if (!whole || url === whole || content.element !== image) return;
      // Read beforehand, it takes the small picture's place within one frame.
      if (!found[0] && (await isShown(new Image(), whole))) image.src = whole;
      else content.data.isUnknownHere = isHeic(item);
      if (content.data.isUnknownHere && content.slide?.isActive) await this.convert(content);
      return;
    }
    content.onError();
    if (content.data.isMissing && (await addresses.awaited(item))) this.pages.refreshSlideContent(content.index);
  }

  /** The small picture of an iPhone's photo stays until the user has looked at it for a while. */
  private async convert(content: Content): Promise<void> {
    content.data.isUnknownHere = false;
    const url = await this.options.addresses.converted(itemOf(content.data));
    if (url && content.element instanceof HTMLImageElement) content.element.src = url;
  }

  private followMotion(): void {
    const { pages, origin, isAtRest } = this;
    const { video, onClosed } = this.options;
    // It may be missing, whatever the types say.
    pages.addFilter('thumbEl', (_, data) => origin.of(data) as HTMLElement);
    pages.on('openingAnimationStart', () => origin.hide(pages.currSlide?.data));
    pages.on('openingAnimationEnd', () => {
      isAtRest.value = true;
      if (this.closesWhenOpen) pages.close();
    });
    pages.on('change', () => {
      if (!pages.opener.isOpen) return;
      origin.of(pages.currSlide?.data)?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
      origin.hide(pages.currSlide?.data);
    });
    pages.on('verticalDrag', () => {
      isAtRest.value = false;
    });
    pages.on('pointerUp', ({ originalEvent }) => {
      isAtRest.value = !pages.isDestroying;
      this.followFlick(originalEvent);
    });
    pages.on('pointerDown', ({ originalEvent }) => {
      this.isHeld = false;
      this.touch = originalEvent;
    });
    for (const tap of ['tapAction', 'imageClickAction', 'bgClickAction'] as const) {
      pages.on(tap, (event) => {
        const isOnVideo = isVideo(pages.currSlide?.data ?? {});
        if (this.isHeld || isOnVideo) event.preventDefault();
        if (isOnVideo && !this.isHeld) this.options.onTapVideo();
      });
    }
    pages.on('keydown', (event) => {
      if (!pages.element?.closest('[data-top]')) event.preventDefault(); // Something lies above.
    });
    pages.on('close', () => {
      isAtRest.value = false;
      video.player.peek()?.pause();
    });
    pages.on('closingAnimationStart', () => origin.takeBack(pages));
    pages.on('destroy', () => {
      origin.reveal();
      onClosed();
    });
  }

  /** The pages only know the speed of the last moment, in which most thumbs already slow down. */
  private followFlick(lift: PointerEvent): void {
    const { currSlide, gestures, mainScroll, potentialIndex } = this.pages;
    const { dragAxis, isMultitouch, velocity } = gestures;
    if (!this.touch || lift.type !== 'pointerup' || dragAxis !== 'x' || isMultitouch) return;
    if (currSlide?.isPannable() && !mainScroll.isShifted()) return;
    const way = lift.clientX - this.touch.clientX;
    const leastWay = Math.max(shortestFlick, flickSpeed * (lift.timeStamp - this.touch.timeStamp));
    if (Math.abs(way) < leastWay || way * velocity.x < 0) return;
    queueMicrotask(() => {
      if (this.pages.potentialIndex === potentialIndex) mainScroll.moveIndexBy(-Math.sign(way), true, velocity.x);
    });
  }
}
