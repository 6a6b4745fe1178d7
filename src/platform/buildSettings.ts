import { version } from '../../package.json';

/** What the publisher of a build fills in. A control that needs a value which is null is not shown. */
export interface BuildSettings {
  readonly version: string;
  /** Where users write for help. */
  readonly supportAddress: string | null;
  /** The app's identifier in the store where users rate it. */
  readonly storeId: string | null;
  /** The page that users send to friends. */
  readonly webPage: string | null;
  /** The folder on the app's own server with the recommended fonts, such as `/fonts/`. */
  readonly fontFolder: string | null;
}

export const buildSettings: BuildSettings = {
  version,
  supportAddress: null,
  storeId: null,
  webPage: null,
  fontFolder: null,
};
