import { CardStore, newCardMessage } from '#features/cards/core';
import { openStoredSql, PreferencesTable, SystemClock } from '#platform';

const cardCount = Number(location.search.slice(1));
const itemsPerCard = 10;
const longCard = { title: 'Long card', items: 500 };

/** Fills the store with as many cards as the address of this script says. It uses the code of the app itself. */
async function fillCards(): Promise<void> {
  const sql = await openStoredSql('cards_v1.sqlite');
  const clock = new SystemClock();
  const texts = { senderName: 'Me', receiverName: 'Other' };
  const store = new CardStore({ sql, clock, preferences: new PreferencesTable(sql), texts });
  const addCard = (title: string, itemCount: number) => {
    const { id } = store.createThread({ title });
    for (let item = 1; item <= itemCount; item += 1) {
      const content = `Item ${item} of ${title}${' and some more words'.repeat((title.length * item) % 5)}`;
      const type = item % 2 ? 'todo' : 'idea';
      store.addMessage(newCardMessage({ threadId: id, type, content, isCompleted: item === 3 }, clock.now()));
    }
  };
  sql.transaction(() => {
    for (let card = 2; card <= cardCount; card += 1) addCard(`Card ${card}`, itemsPerCard);
    addCard(longCard.title, longCard.items);
  });
  sql.close();
}

fillCards().then(
  () => postMessage('filled'),
  (error) => postMessage(String(error)),
);
