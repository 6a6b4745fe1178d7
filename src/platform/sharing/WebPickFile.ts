import type { PickFile, PickFileOptions } from './PickFile';

export class WebPickFile implements PickFile {
  pick({ accept, isMultiple: multiple = false }: PickFileOptions): Promise<readonly File[]> {
    const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple, hidden: true });
    document.body.append(input); // Outside a page, those of iPhones may never tell what was chosen.
    return new Promise((resolve) => {
      const end = () => {
        input.remove();
        resolve([...(input.files ?? [])]);
      };
      input.onchange = end;
      input.oncancel = end;
      input.click();
    });
  }
}
