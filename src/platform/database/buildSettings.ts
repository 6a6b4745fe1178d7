import { version } from '../../../package.json';

/** What the publisher of a build fills in. A control that needs a value which is null is not shown. */
interface BuildSettings {
  readonly version: string;
  /** Where users write for help. */
  readonly supportAddress: string;
  /** The site that users send to friends, and that announces new versions in `/corvelin/app-version.json`. */
  readonly webSite: string;
  /** The site with the terms of service and the privacy policy. */
  readonly legalSite: string | null;
  /** Where users rate the app; the first one that opens is taken. */
  readonly reviewPages: readonly string[];
  /** The folder on the app's own server with the recommended fonts, such as `/fonts/`. */
  readonly fontFolder: string | null;
  /** A page on which users find fonts. */
  readonly fontCatalogue: string | null;
}

export const buildSettings: BuildSettings = {
  version,
  supportAddress: 'support@corvelin.example',
  webSite: 'https://corvelin.example',
  legalSite: null,
  reviewPages: [],
  fontFolder: null,
  fontCatalogue: 'https://fonts.google.com',
};
