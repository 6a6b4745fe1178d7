import { startHost } from '../host/startHost';
import { BenchPhone } from './BenchPhone';
import { buildBenchFiles } from './buildBenchFiles';
import { formatFigure } from './Figure';
import { firstCards } from './firstCards';
import { firstPaint } from './firstPaint';

/** Prints how fast the built app is on a phone with a slow processor. */
export async function runBench(): Promise<void> {
  const folder = await buildBenchFiles();
  const host = await startHost({ folder, port: 0 });
  const phone = await BenchPhone.start(host.url);
  try {
    console.log(formatFigure(await firstPaint(phone, folder)));
    const { text } = await phone.runWorker('fillCards');
    if (text !== '"filled"') throw new Error(`The cards could not be made: ${text}`);
    console.log(formatFigure(await firstCards(phone)));
  } finally {
    await phone.close();
    await host.close();
  }
}
