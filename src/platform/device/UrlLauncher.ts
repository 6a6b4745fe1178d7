/** Opens addresses outside the app: in the browser, the mail app, the phone or a map app. */
export interface UrlLauncher {
  /** Whether the system shows `geo:` addresses in a map app. */
  readonly knowsGeo: boolean;
  /** False when the address has none of the allowed schemes or the browser refuses to open it. */
  open(url: string): boolean;
  /** False also when no app took the address; that is known after a moment. */
  openInApp(url: string): Promise<boolean>;
}

const schemes = ['http', 'https', 'mailto', 'tel', 'sms', 'geo', 'androidamap', 'baidumap', 'qqmap'];

/** Whether an address that came from a note or from outside may be opened at all. */
export function isOpenableUrl(url: string): boolean {
  return URL.canParse(url) && schemes.includes(new URL(url).protocol.slice(0, -1));
}

/** Whether it leads to a page of the web, and to nothing else on the device. */
export function isWebUrl(url: string): boolean {
  return /^\s*https?:/i.test(url) && URL.canParse(url);
}
