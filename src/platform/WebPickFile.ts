import type { PickFile, PickFileOptions } from './PickFile';

export class WebPickFile implements PickFile {
  pick({ accept, isMultiple = false }: PickFileOptions): Promise<readonly File[]> {
    const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple: isMultiple });
    return new Promise((resolve) => {
      input.onchange = () => resolve([...(input.files ?? [])]);
      input.oncancel = () => resolve([]);
      input.click();
    });
  }
}
