import { startHost } from '../host/startHost';
import { BenchPhone } from './BenchPhone';
import { buildBenchFiles } from './buildBenchFiles';
import { codeSize } from './codeSize';
import { dragging } from './dragging';
import { draggingTodo } from './draggingTodo';
import { type Figure, formatFigure } from './Figure';
import { firstCards, readyCards } from './firstCards';
import { firstPaint } from './firstPaint';
import { elements, pictures } from './memory';
import { openingChat } from './openingChat';
import { reminding } from './reminding';
import { scrolling } from './scrolling';
import { editing, receiving } from './storing';
import { turningDays } from './turningDays';
import { searching, typing } from './typing';

/** Prints how fast the built app is on a phone with a slow processor. */
export async function runBench(): Promise<void> {
  await print(editing);
  await print(receiving);
  const folder = await buildBenchFiles();
  const host = await startHost({ folder, port: 0 });
  const many = await BenchPhone.start(host.url);
  const few = await BenchPhone.start(host.url);
  const talkative = await BenchPhone.start(host.url);
  const reminded = await BenchPhone.start(host.url);
  const busy = await BenchPhone.start(host.url);
  try {
    await print(() => firstPaint(many, folder));
    await Promise.all([
      many.fillCards(1000),
      few.fillCards(100),
      talkative.fillCards('chats'),
      reminded.fillCards('reminders'),
      busy.fillCards('schedule'),
    ]);
    await print(() => firstCards(many));
    await print(() => readyCards(many));
    await print(() => typing(many));
    await print(() => searching(many));
    await print(() => scrolling(many));
    await print(() => draggingTodo(many));
    await print(() => codeSize(few, folder));
    await print(() => elements(many, few));
    await print(() => pictures(many, few));
    await print(() => dragging(many)); // Last, because it leaves the cards in another order.
    await print(() => openingChat(talkative));
    await print(() => reminding(reminded));
    await print(() => turningDays(busy));
  } finally {
    await many.close();
    await few.close();
    await talkative.close();
    await reminded.close();
    await busy.close();
    await host.close();
  }
}

/** A figure that cannot be taken is a failure, but says nothing about the others. */
async function print(measure: () => Promise<Figure>): Promise<void> {
  try {
    console.log(formatFigure(await measure()));
  } catch (error) {
    console.error(error);
    process.exitCode = 1;
  }
}
