import type { SaveFile } from './SaveFile';

const keepMillis = 60_000;

/** Saves into the browser's download folder. */
export class WebSaveFile implements SaveFile {
  save(content: Blob, fileName: string): void {
    const link = document.createElement('a');
    link.href = URL.createObjectURL(content);
    link.download = fileName.split(/[/\\]/).at(-1) || 'file';
    link.click();
    // The browser reads the address only after this call, and does not say when it is done.
    setTimeout(() => URL.revokeObjectURL(link.href), keepMillis);
  }
}
