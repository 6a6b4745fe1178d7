import { CardStore, newCardMessage } from '#features/cards/core';
import { openStoredSql, PreferencesTable, SystemClock } from '#platform';

const cardCount = 1000;
const itemsPerCard = 10;

/** Fills the store through the app's own code. A worker, because only one can open the database. */
async function fillCards(): Promise<void> {
  const sql = await openStoredSql('cards_v1.sqlite');
  const clock = new SystemClock();
  const texts = { senderName: 'Me', receiverName: 'Other' };
  const store = new CardStore({ sql, clock, preferences: new PreferencesTable(sql), texts });
  sql.transaction(() => {
    for (let card = 1; card <= cardCount; card += 1) {
      const { id } = store.createThread({ title: `Card ${card}`, colorValue: card % 8 });
      for (let item = 1; item <= itemsPerCard; item += 1) {
        const content = `Item ${item} of card ${card}${' and some more words'.repeat((card * item) % 5)}`;
        const type = item % 2 ? 'todo' : 'idea';
        store.addMessage(newCardMessage({ threadId: id, type, content, isCompleted: item === 3 }, clock.now()));
      }
    }
  });
  sql.close();
}

fillCards().then(
  () => postMessage('filled'),
  (error) => postMessage(String(error)),
);
