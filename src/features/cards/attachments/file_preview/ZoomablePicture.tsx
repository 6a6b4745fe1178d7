import 'photoswipe/style.css';
import './ZoomablePicture.css';
import PhotoSwipe from 'photoswipe';
import { useLayoutEffect, useRef } from 'preact/hooks';
import { texts } from '#l10n';

interface ZoomablePictureProps {
  readonly url: string;
  readonly width: number;
  readonly height: number;
  /** Of the size at which the whole picture is seen. */
  readonly mostZoom: number;
}

/** One picture that fills its place and follows two fingers. */
export function ZoomablePicture({ url, width, height, mostZoom }: ZoomablePictureProps) {
  const host = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const element = host.current;
    if (!element) return;
    const alt = texts.value.attachmentImage;
    const enlarged = 4000 / Math.max(width, height); // Small pictures fill the place, too.
    const picture = new PhotoSwipe({
      dataSource: [{ src: url, alt, width: width * enlarged, height: height * enlarged }],
      appendToEl: element,
      getViewportSizeFn: () => ({ x: element.clientWidth, y: element.clientHeight }),
      showHideAnimationType: 'none',
      maxZoomLevel: ({ fit }) => fit * mostZoom,
      secondaryZoomLevel: ({ fit }) => fit * 2.5,
      wheelToZoom: true,
      ...{ closeOnVerticalDrag: false, pinchToClose: false, escKey: false, arrowKeys: false },
      ...{ trapFocus: false, returnFocus: false, tapAction: false, imageClickAction: 'zoom', bgClickAction: false },
      ...{ arrowPrev: false, arrowNext: false, zoom: false, close: false, counter: false },
    });
    picture.init();
    picture.element?.setAttribute('role', 'group'); // It says that it is a dialog.
    const { left, top } = element.getBoundingClientRect();
    Object.assign(picture.offset, { x: left, y: top });
    return () => picture.destroy();
  }, [url]);
  return <div ref={host} class="zoomable-picture" />;
}
