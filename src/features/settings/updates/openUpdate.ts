import { isWebUrl, type UrlLauncher } from '#platform';

/** Starts the new build when the host has it already, and else shows where it is obtained. */
export async function openUpdate(urlLauncher: UrlLauncher, storeUrl: string): Promise<void> {
  if (await hasHostAnotherBuild()) location.reload();
  else if (isWebUrl(storeUrl)) urlLauncher.open(storeUrl);
}

/** Each build names its main script anew. */
async function hasHostAnotherBuild(): Promise<boolean> {
  const script = document.querySelector<HTMLScriptElement>('script[type="module"][src]');
  try {
    const reply = await fetch('/index.html', { cache: 'no-store' }); // This address is never answered from the device.
    const page = await reply.text();
    return reply.ok && script !== null && !page.includes(new URL(script.src).pathname);
  } catch {
    return false;
  }
}
