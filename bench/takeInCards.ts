/*
 * Starts by itself when loaded and posts a single message with the milliseconds taken. One store
 * makes the cards, and a second, empty one takes in their operations; only the second is timed.
 */
import { newCardMessage, TestCardStore } from '#features/cards/core';
import { openMemorySql, PreferencesTable, SystemClock } from '#platform';

const clock = new SystemClock();

/** The least that a first synchronisation has to do: the store takes in 5,000 cards with their items, in memory and at once. */
async function takeInCards(): Promise<number> {
  const [sender, receiver] = [await openStore(), await openStore()];
  for (let card = 0; card < 5000; card += 1) {
    const { id } = sender.createThread({ title: `Card ${card}` });
    const added = Array.from({ length: 3 }, (_, item) =>
      newCardMessage({ threadId: id, content: `Item ${item} of card ${card}` }, clock.now()),
    );
    sender.editMessages(id, { added });
  }
  // Flattened before the clock starts, so that making the snapshot is not counted and everything
  // arrives in one call.
  const operations = [...sender.exchange.snapshotParts()].flat();
  const start = performance.now();
  receiver.exchange.applyIncomingOperations(operations);
  return performance.now() - start;
}

async function openStore(): Promise<TestCardStore> {
  const sql = await openMemorySql();
  const texts = { senderName: 'Me', receiverName: 'Other' };
  return new TestCardStore({ sql, clock, preferences: new PreferencesTable(sql), texts });
}

// A number means success, a text is the error.
takeInCards().then(postMessage, (error) => postMessage(String(error)));
