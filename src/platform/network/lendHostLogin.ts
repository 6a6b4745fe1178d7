import { asksForLogin } from './enterHost';
import { basicLogin, hostLogin, type Login } from './hostLogin';

/** It tells the browser of a newer version, and is never answered from the device. */
const script = '/serviceWorker.js';

/** Whether the server in front wants its login for the app's own files, too. */
export async function isAppBehindLogin(login?: Login): Promise<boolean> {
  const headers = login ? { authorization: basicLogin(login) } : {};
  return asksForLogin(await fetch(script, { method: 'HEAD', cache: 'no-store', credentials: 'omit', headers }));
}

/** Newer versions then come only to a browser that knows the login, and browsers forget it when they end. */
export async function lendHostLogin(): Promise<void> {
  const login = await hostLogin.read();
  if (!login || (await isAppBehindLogin(login))) return; // With a wrong one the browser would open its window.
  await new Promise((resolve) => {
    const request = new XMLHttpRequest(); // `fetch` takes no login for the browser.
    request.onloadend = resolve;
    request.open('HEAD', script, true, login.user, login.password);
    request.send();
  });
  await (await navigator.serviceWorker?.getRegistration())?.update();
}
