let isRefused = false;

/** Fails when the browser refuses it, such as for a certificate that the user accepted by hand. */
export async function registerServiceWorker(): Promise<void> {
  try {
    await navigator.serviceWorker.register('/serviceWorker.js');
  } catch (error) {
    isRefused = true;
    throw error;
  }
}

/** Whether this page has to do without it; false while it is still to come. */
export async function lacksServiceWorker(): Promise<boolean> {
  const { serviceWorker } = navigator;
  return !serviceWorker || (isRefused && !(await serviceWorker.getRegistration()));
}
