import './PdfPreview.css';
import { useSignal } from '@preact/signals';
import type { PDFDocumentProxy } from 'pdfjs-dist/legacy/build/pdf.mjs';
import { useEffect, useRef } from 'preact/hooks';
import { ActivityIndicator } from '#ui_kit';
import { useNearScreen } from '../tiles/useNearScreen';
import type { FilePreviewProps } from './FilePreviewProps';
import { usePinch } from './usePinch';

interface OpenPdf {
  readonly document: PDFDocumentProxy;
  /** Height by width of the first page; the others take their place with it until they are drawn. */
  readonly ratio: number;
}

/** The pages of a document below each other. Only those near the screen are drawn. */
export function PdfPreview({ hash, files, fallback }: FilePreviewProps) {
  const pdf = useSignal<OpenPdf | 'failed' | null>(null);
  useEffect(() => {
    let isWanted = true;
    const open = async () => {
      const [file, { openPdf }] = await Promise.all([files.read(hash), import('./openPdf')]);
      return openPdf(file ?? new Blob());
    };
    const opened = open();
    const show = async () => {
      const document = await opened;
      const { width, height } = (await document.getPage(1)).getViewport({ scale: 1 });
      if (isWanted) pdf.value = { document, ratio: height / width };
    };
    show().catch((error) => {
      console.warn('A document cannot be shown', error);
      if (isWanted) pdf.value = 'failed';
    });
    return () => {
      isWanted = false;
      void opened.then((document) => document.loadingTask.destroy()).catch(() => {});
    };
  }, [files, hash]);
  if (pdf.value === 'failed') return fallback;
  return pdf.value ? <PdfPages {...pdf.value} /> : <ActivityIndicator isCentred />;
}

function PdfPages({ document, ratio }: OpenPdf) {
  const scroller = useRef<HTMLDivElement>(null);
  const zoom = usePinch(scroller);
  const numbers = Array.from({ length: document.numPages }, (_, index) => index + 1);
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: A keyboard can scroll it then.
    <div ref={scroller} class="file-preview-body pdf-pages" tabIndex={0} style={{ '--zoom': zoom.value }}>
      <ol>
        {numbers.map((number) => (
          <PdfPage key={number} document={document} number={number} ratio={ratio} zoom={zoom.value} />
        ))}
      </ol>
    </div>
  );
}

interface PdfPageProps extends OpenPdf {
  readonly number: number;
  readonly zoom: number;
}

/** More pixels make phones end the app. */
const mostPixels = 12_000_000;

function PdfPage({ document, number, ratio, zoom }: PdfPageProps) {
  const place = useRef<HTMLLIElement>(null);
  const canvas = useRef<HTMLCanvasElement>(null);
  const isNear = useNearScreen(place);
  const ownRatio = useSignal(ratio);
  useEffect(() => {
    if (!isNear) return;
    let stop = () => {};
    const draw = async () => {
      const page = await document.getPage(number);
      const { width, height } = page.getViewport({ scale: 1 });
      ownRatio.value = height / width;
      const target = canvas.current;
      if (!target || !place.current) return;
      const scale = Math.min(
        (place.current.clientWidth * devicePixelRatio) / width,
        Math.sqrt(mostPixels / (width * height)),
      );
      const viewport = page.getViewport({ scale });
      const fresh = new OffscreenCanvas(Math.floor(viewport.width), Math.floor(viewport.height));
      const context = fresh.getContext('2d');
      if (!context) return;
      context.direction = 'ltr'; // Not that of the app around it: each letter has its place in the document.
      const task = page.render({ canvas: null, canvasContext: context as never, viewport });
      stop = () => task.cancel();
      await task.promise;
      Object.assign(target, { width: fresh.width, height: fresh.height }); // Until now the blurred page stood there.
      target.getContext('2d')?.drawImage(fresh, 0, 0);
    };
    const timer = setTimeout(() => void draw().catch(() => {}), 60); // Whoever flies past sees no page.
    return () => {
      clearTimeout(timer);
      stop();
    };
  }, [document, number, isNear, zoom]);
  return (
    <li ref={place} class="pdf-page" style={{ aspectRatio: 1 / ownRatio.value }}>
      {isNear && <canvas ref={canvas} role="img" aria-label={`${number} / ${document.numPages}`} />}
    </li>
  );
}
