let appName = '';

/**
 * Whoever does not see the page hears its name when it opens. The browser's title follows, but only where the name is the
 * app's own: titles stay in the browser's history, and no words of the user belong there.
 */
export function namePage(page: HTMLElement): void {
  const name = page.querySelector('main[aria-label], h1');
  page.ariaLabelledByElements = name && [name];
  appName ||= document.title;
  const ownName = page.querySelector('.grouped-page h1')?.textContent;
  document.title = ownName ? `${ownName} · ${appName}` : appName;
}
