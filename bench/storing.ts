/*
 * Times the card store without a page or a phone: single edits, incoming operations, and what it
 * does when the incoming ones end. Each figure fills its stores first and gives only the work in
 * question to timeOf, so the preparation is not counted.
 */
import { type CardMessage, newCardMessage, openTestCardStore } from '#features/cards/core';
import { compare, type Figure } from './Figure';

const batchSize = 300;

/** The store alone, on a database in memory, beside the bare statements for the same rows. */
export async function editing(): Promise<Figure> {
  const { store, sql, messages } = await filledStore(1000);
  const edit = (text: string) => () =>
    timeOf(() => {
      // The random number makes each text a new one. The store is the same in all rounds of
      // compare, and a repeated text would change nothing.
      for (const { threadId, id } of messages)
        store.changeMessage(threadId, id, { content: `${text} ${Math.random()}` });
    });
  const bare = () =>
    timeOf(() => {
      for (const { threadId, id } of messages) {
        // Goes past the store to the same database, so both sides change the same rows.
        sql.run('UPDATE cards_messages SET content = ? WHERE thread_id = ? AND id = ?', [
          `${Math.random()}`,
          threadId,
          id,
        ]);
      }
    });
  return { name: '1,000 single edits', unit: 'ms', ...(await compare(3, edit('Milk'), bare)), bar: '1 s' };
}

export async function receiving(): Promise<Figure> {
  const operations = (await filledStore(10_000)).store.exchange.listPendingOperations(20_000);
  // The last batch may be shorter: 10,020 operations would make 34 batches, the last with 120.
  const batches = Array.from({ length: Math.ceil(operations.length / batchSize) }, (_, index) =>
    operations.slice(index * batchSize, (index + 1) * batchSize),
  );
  // A second store, still empty, takes in what the first one has made.
  const { store } = await openTestCardStore();
  const value = timeOf(() => {
    for (const batch of batches) store.exchange.applyIncomingOperations(batch);
  });
  return { name: '10,000 incoming changes', unit: 'ms', value: await value, bar: '5 s' };
}

/** After a change came in, beside the same where each entry has an id of its own. */
export async function followingMoves(): Promise<Figure> {
  const followAll = async (idOf: (card: number, item: number) => string) => {
    const { store } = await openTestCardStore();
    const cards = Array.from({ length: 400 }, (_, card) => {
      const items = Array.from({ length: 20 }, (_, item) => ({ id: idOf(card, item), content: 'Tea' }));
      return { title: `${card}`, items };
    });
    // Every run fills a new store, outside the timing. With shared ids, each of 0 to 19 occurs in
    // all 400 cards; otherwise an id such as "3 7" occurs once.
    store.createFilledThreads(cards);
    return timeOf(() => store.exchange.endIncoming());
  };
  // Those out of a foreign backup may be unique only within their card.
  const times = await compare(
    3,
    () => followAll((_, item) => `${item}`),
    () => followAll((card, item) => `${card} ${item}`),
  );
  return { name: 'following moves among 8,000 entries that share ids', unit: 'ms', ...times, bar: '100 ms' };
}

/**
 * The count should be a multiple of ten, as it is spread over ten threads: 1,005 would give 100 in
 * each, so only 1,000.
 */
async function filledStore(count: number) {
  const { store, sql, clock } = await openTestCardStore();
  const threads = Array.from({ length: 10 }, () => store.createThread({ title: 'Card' }));
  const messages: CardMessage[] = [];
  for (const { id: threadId } of threads) {
    const added = Array.from({ length: count / threads.length }, () => {
      clock.advance(1);
      return newCardMessage({ threadId, content: 'Bread' }, clock.now());
    });
    store.editMessages(threadId, { added });
    messages.push(...added);
  }
  return { store, sql, messages };
}

/**
 * The work must be synchronous, since a promise that it returned would not be awaited.
 */
async function timeOf(work: () => void): Promise<number> {
  const start = performance.now();
  work();
  return performance.now() - start;
}
