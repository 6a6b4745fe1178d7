import { isOpenableUrl, isWebUrl, type UrlLauncher } from './UrlLauncher';

/** Phones need up to a second to bring another app to the front. */
const appMillis = 1500;

export class WebUrlLauncher implements UrlLauncher {
  readonly knowsGeo = navigator.userAgent.includes('Android');

  open(url: string): boolean {
    // Browsers block a new window unless the user has just touched something.
    if (!isOpenableUrl(url) || navigator.userActivation?.isActive === false) return false;
    const link = document.createElement('a');
    link.href = url;
    if (isWebUrl(url)) link.target = '_blank';
    link.rel = 'noopener noreferrer';
    link.click();
    return true;
  }

  async openInApp(url: string): Promise<boolean> {
    if (isWebUrl(url)) return this.open(url);
    // Browsers do not tell whether there is such an app, but only an app that comes takes the focus.
    return new Promise((resolve) => {
      const end = (isTaken: boolean) => {
        removeEventListener('blur', onBlur);
        clearTimeout(timer);
        resolve(isTaken);
      };
      const onBlur = () => end(true);
      const timer = setTimeout(() => end(false), appMillis);
      addEventListener('blur', onBlur);
      if (!this.open(url)) end(false);
    });
  }
}
