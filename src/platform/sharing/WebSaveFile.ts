import { isOnHomeScreen } from '../device/isOnHomeScreen';
import { minuteMillis } from '../time/durations';
import { type AskForTap, openShareSheet } from './openShareSheet';
import type { SaveFile } from './SaveFile';

const keepMillis = minuteMillis;

/** Saves into the browser's download folder; on the home screen of an iPhone, where the user wants it. */
export class WebSaveFile implements SaveFile {
  constructor(private readonly askForTap: AskForTap) {}

  async save(content: Blob, fileName: string): Promise<'saved' | 'started' | 'closed'> {
    const name = fileName.split(/[/\\]/).at(-1) || 'file';
    if (isOnHomeScreen()) {
      const files = [new File([content], name, { type: content.type })];
      const result = await openShareSheet({ files }, () => this.askForTap('save'));
      if (result !== 'refused') return result === 'shared' ? 'saved' : 'closed';
    }
    download(content, name);
    return 'started';
  }
}

function download(content: Blob, name: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(content);
  link.download = name;
  link.click();
  // The browser reads the address only after this call, and does not say when it is done.
  setTimeout(() => URL.revokeObjectURL(link.href), keepMillis);
}
