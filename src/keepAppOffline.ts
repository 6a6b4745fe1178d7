import { registerServiceWorker } from '#platform';

/** Starting the service worker takes the processor from the first screen; it can wait. */
const delayMillis = 3000;

/** Lets the service worker keep this build's files, for the next start and as long as this page is open. */
export function keepAppOffline(): void {
  if (!import.meta.env.PROD || !('serviceWorker' in navigator)) return;
  // The service worker sees by this lock which build is still in use. It ends with the page. For each request the browser
  // looks up the calling line; asked for from here, that would mean to read the whole app once more.
  setTimeout(() => navigator.locks.request(import.meta.url, { mode: 'shared' }, () => new Promise(() => {})));
  setTimeout(() => {
    registerServiceWorker().catch((error) => console.warn('Corvelin will not open without a network:', error));
  }, delayMillis);
}
