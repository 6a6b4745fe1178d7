/*
 * Builds the files, serves them from a host of its own and takes the wanted figures one after
 * another, printing each. Phones are started when a figure first asks for them, one for each kind
 * of contents, and are shared by later figures that want the same. Some figures need no phone and
 * work on stores or on the host's address alone. The phones and the host stay up until the last
 * figure is done.
 */
import { startHost } from '../host/startHost';
import { BenchPhone, type Contents } from './BenchPhone';
import { buildBenchFiles } from './buildBenchFiles';
import { codeSize } from './codeSize';
import { dragging } from './dragging';
import { draggingTodo } from './draggingTodo';
import { type Figure, formatFigure } from './Figure';
import { feedingWidgets } from './feedingWidgets';
import { answeringCards, firstCards, readyCards } from './firstCards';
import { firstPaint } from './firstPaint';
import { firstSync, joining } from './joining';
import { elements, pictures } from './memory';
import { openingChat } from './openingChat';
import { pausing } from './pausing';
import { reminding } from './reminding';
import { scrolling } from './scrolling';
import { editing, followingMoves, receiving } from './storing';
import { editedNote, editedNoteSize, firstUpload } from './synchronising';
import { turningDays } from './turningDays';
import { searching, typing } from './typing';
import { writingTogether } from './writingTogether';

/** Prints how fast the built app is on a phone with a slow processor: all figures, or those that are named. */
export async function runBench(names: readonly string[]): Promise<void> {
  const folder = await buildBenchFiles();
  const host = await startHost({ folder, port: 0 });
  // Holds the promises and not the phones, so a second request gets the same phone even while it
  // is still starting.
  const phones = new Map<Contents, Promise<BenchPhone>>();
  const phoneWith = (contents: Contents) => {
    const phone = phones.get(contents) ?? BenchPhone.start(host.url, contents);
    phones.set(contents, phone);
    return phone;
  };
  // The key is the name to ask for, and the order here is the order of a full run.
  const figures: Readonly<Record<string, () => Promise<Figure>>> = {
    editing,
    receiving,
    writingTogether,
    followingMoves,
    firstUpload,
    editedNote,
    editedNoteSize,
    firstPaint: async () => firstPaint(await phoneWith('nothing'), folder),
    firstCards: async () => firstCards(await phoneWith(1000)),
    readyCards: async () => readyCards(await phoneWith(1000)),
    answeringCards: async () => answeringCards(await phoneWith(1000)),
    typing: async () => typing(await phoneWith(1000)),
    searching: async () => searching(await phoneWith(1000)),
    pausing: async () => pausing(await phoneWith('nothing')),
    feedingWidgets: async () => feedingWidgets(await phoneWith(1000)),
    scrolling: async () => scrolling(await phoneWith(1000)),
    draggingTodo: async () => draggingTodo(await phoneWith(1000)),
    codeSize: async () => codeSize(await phoneWith(100), folder),
    // The one with more cards goes first, as the figure expects. Each start is awaited in turn, so
    // the two phones do not start at the same time.
    elements: async () => elements(await phoneWith(1000), await phoneWith(100)),
    pictures: async () => pictures(await phoneWith(1000), await phoneWith(100)),
    dragging: async () => dragging(await phoneWith(1000)), // Last, because it leaves the cards in another order.
    openingChat: async () => openingChat(await phoneWith('chats')),
    reminding: async () => reminding(await phoneWith('reminders')),
    turningDays: async () => turningDays(await phoneWith('schedule')),
    joining: () => joining(host.url),
    firstSync: () => firstSync(host.url),
  };
  try {
    // Names are taken in the order given, and one that is given twice is measured twice, on the
    // same phone if it uses one.
    for (const name of names.length > 0 ? names : Object.keys(figures)) {
      const measure = figures[name];
      // A wrong name is noticed only when its turn comes, so the figures before it are already
      // printed. Unlike a figure that fails, it ends the run, by way of the finally block.
      if (!measure) throw new Error(`No such figure: ${name}. There are ${Object.keys(figures).join(', ')}.`);
      await print(measure);
    }
  } finally {
    // The phones go first, because their pages come from the host.
    for (const phone of phones.values()) await (await phone).close();
    await host.close();
  }
}

/** A figure that cannot be taken is a failure, but says nothing about the others. */
async function print(measure: () => Promise<Figure>): Promise<void> {
  try {
    console.log(formatFigure(await measure()));
  } catch (error) {
    console.error(error);
    // Setting the code instead of exiting lets the loop go on and the phones be closed, while the
    // process still ends as failed.
    process.exitCode = 1;
  }
}
