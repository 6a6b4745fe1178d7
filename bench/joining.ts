import type { Page } from '@playwright/test';
import type { HttpTransport } from '#platform';
import { FileServer } from '../e2e/FileServer';
import { CardsWebDavRemote } from '../src/features/cards/sync/folder/CardsWebDavRemote';
import { CardsSyncSettings } from '../src/features/cards/sync/settings/CardsSyncSettings';
import { TestSyncDevice } from '../src/features/cards/sync/testing/TestSyncDevice';
import { BenchPhone } from './BenchPhone';
import { compare, type Figure } from './Figure';
import { MainThread } from './MainThread';
import { fillCards, lastWords } from './synchronising';

const directHttp: HttpTransport = { send: ({ url, purpose: _, ...init }) => fetch(url, init) };

/** The longest that a page can do nothing else while 10,000 items arrive, beside a bare client that reads their bytes. */
export async function joining(url: string): Promise<Figure> {
  const { server, checkpoint } = await serverWithCards(1000, 10);
  const longestTask = (work: (page: Page) => Promise<unknown>, prepare?: (page: Page) => Promise<unknown>) => {
    return onNewPhone(url, (phone) =>
      phone.measure('/', async (page, devTools) => {
        await prepare?.(page);
        return (await MainThread.watch(devTools, () => work(page))).longestTask;
      }),
    );
  };
  const readBytes = (page: Page) =>
    page.evaluate(async (bytes) => {
      const packed = new Blob([Uint8Array.from(atob(bytes), (letter) => letter.charCodeAt(0))]);
      await new Response(packed.stream().pipeThrough(new DecompressionStream('gzip'))).text();
    }, checkpoint);
  try {
    const times = await compare(
      3,
      () => longestTask(seeLastWords, (page) => connect(page, server)),
      () => longestTask(readBytes),
    );
    return { name: 'longest task while 10,000 items arrive', unit: 'ms', ...times, bar: '50 ms' };
  } finally {
    server.end();
  }
}

/** From connecting a new phone until all is on its screen, beside the store alone, which takes the same in at once. */
export async function firstSync(url: string): Promise<Figure> {
  const { server } = await serverWithCards(5000, 3);
  const join = (phone: BenchPhone) =>
    phone.measure('/', async (page) => {
      const start = await connect(page, server);
      await seeLastWords(page);
      return performance.now() - start;
    });
  const takeIn = async (phone: BenchPhone) => Number(await phone.hear('/bench/worker.html?takeInCards', 'message'));
  try {
    const times = await compare(
      3,
      () => onNewPhone(url, join),
      () => onNewPhone(url, takeIn),
    );
    return { name: 'first synchronisation of 15,000 items', unit: 'ms', ...times, bar: '× 4' };
  } finally {
    server.end();
  }
}

async function onNewPhone(url: string, measure: (phone: BenchPhone) => Promise<number>): Promise<number> {
  const phone = await BenchPhone.start(url, 'nothing');
  return measure(phone).finally(() => phone.close());
}

async function serverWithCards(count: number, itemCount: number) {
  const server = await FileServer.start();
  const settings = { ...CardsSyncSettings.none, username: 'anna', password: server.password };
  const remote = new CardsWebDavRemote(directHttp, { ...settings, serverUrl: `http://${server.address}` });
  const sender = await TestSyncDevice.open(0, remote);
  fillCards(sender, count, itemCount);
  await sender.sync();
  const files = await remote.list('devices/device-device 0/checkpoints');
  const checkpoint = await remote.read(`devices/device-device 0/checkpoints/${files[0]?.name}`);
  return { server, checkpoint: Buffer.from(checkpoint).toString('base64') };
}

/** Gives when synchronisation was asked for. */
async function connect(page: Page, server: FileServer): Promise<number> {
  await page.getByRole('button', { name: 'Settings', exact: true }).tap();
  await page.getByRole('button', { name: /^Sync Not set up/ }).tap();
  await page.getByLabel('WebDAV URL').fill(server.address);
  await page.getByLabel('Username').fill('anna');
  await page.getByLabel('Password', { exact: true }).fill(server.password);
  const start = performance.now();
  await page.getByRole('button', { name: 'Save' }).tap();
  await page.getByRole('button', { name: 'Notes', exact: true }).tap();
  return start;
}

function seeLastWords(page: Page): Promise<void> {
  return page.getByText(lastWords).first().waitFor({ timeout: 120_000 });
}
