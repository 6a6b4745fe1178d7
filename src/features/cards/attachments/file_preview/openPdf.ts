import { GlobalWorkerOptions, getDocument, type PDFDocumentProxy } from 'pdfjs-dist/legacy/build/pdf.mjs';
import workerUrl from 'pdfjs-dist/legacy/build/pdf.worker.min.mjs?url';
import jbig2Url from 'pdfjs-dist/wasm/jbig2.wasm?url&no-inline';
import openjpegUrl from 'pdfjs-dist/wasm/openjpeg.wasm?url&no-inline';
import qcmsUrl from 'pdfjs-dist/wasm/qcms_bg.wasm?url&no-inline';

GlobalWorkerOptions.workerSrc = workerUrl;

/** What scanned pages need. */
const decoders: Readonly<Record<string, string>> = {
  'jbig2.wasm': jbig2Url,
  'openjpeg.wasm': openjpegUrl,
  'qcms_bg.wasm': qcmsUrl,
};

class DecoderFiles {
  async fetch({ filename }: { readonly filename: string }): Promise<Uint8Array> {
    const url = decoders[filename];
    if (!url) throw new Error(`There is no decoder ${filename}`);
    return new Uint8Array(await (await fetch(url)).arrayBuffer());
  }
}

class CharacterMaps {
  async fetch({ name }: { readonly name: string }) {
    const { pdfCharacterMap } = await import('./pdfCharacterMaps');
    return { cMapData: pdfCharacterMap(name), isCompressed: true };
  }
}

/** Fails for a damaged or locked file. Whoever opens it destroys it. */
export async function openPdf(file: Blob): Promise<PDFDocumentProxy> {
  return getDocument({
    data: new Uint8Array(await file.arrayBuffer()),
    useWorkerFetch: false,
    CMapReaderFactory: CharacterMaps,
    WasmFactory: DecoderFiles,
  }).promise;
}
