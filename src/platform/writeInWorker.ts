import type { FileWriting } from './fileWorker';
import { workerWhenNeeded } from './workerWhenNeeded';

const withWorker = workerWhenNeeded<FileWriting>(
  () => new Worker(new URL('./fileWorker.ts', import.meta.url), { type: 'module', name: 'files' }),
);

export const writeInWorker: FileWriting['files']['write'] = (file, content) =>
  withWorker(({ files }) => files.write(file, content));
