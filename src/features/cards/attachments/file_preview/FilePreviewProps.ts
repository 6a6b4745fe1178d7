import type { JSX } from 'preact';
import type { FileStore } from '#platform';

export interface FilePreviewProps {
  readonly hash: string;
  readonly files: FileStore;
  /** Stands in for what cannot be shown. */
  readonly fallback: JSX.Element;
}
