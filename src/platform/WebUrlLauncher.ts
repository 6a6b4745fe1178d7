import { isOpenableUrl, type UrlLauncher } from './UrlLauncher';

export class WebUrlLauncher implements UrlLauncher {
  open(url: string): boolean {
    // Browsers block a new window unless the user has just touched something.
    if (!isOpenableUrl(url) || navigator.userActivation?.isActive === false) return false;
    const link = document.createElement('a');
    link.href = url;
    if (/^\s*https?:/i.test(url)) link.target = '_blank';
    link.rel = 'noopener noreferrer';
    link.click();
    return true;
  }
}
