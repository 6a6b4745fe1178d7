import { CardStore, newCardMessage } from '#features/cards/core';
import { openStoredSql, PreferencesTable, SystemClock } from '#platform';

const option = location.search.slice(1);
const cardCount = Number(option);
const itemsPerCard = 10;
const pictures = ['food', 'books', 'cafe', 'travel', 'music', 'plants'];
const longCard = { title: 'Long card', items: 500 };
const chats = [
  { title: 'Short chat', items: 20 },
  { title: 'Long chat', items: 20_000 },
];

/** Fills the store with as many cards as the address of this script says, or with a short and a long chat. It uses the code of the app itself. */
async function fillCards(): Promise<void> {
  const sql = await openStoredSql('cards_v1.sqlite');
  const clock = new SystemClock();
  const texts = { senderName: 'Me', receiverName: 'Other' };
  const store = new CardStore({ sql, clock, preferences: new PreferencesTable(sql), texts });
  let cards = 0;
  const addCard = (title: string, itemCount: number) => {
    cards += 1;
    const stickyBackgroundIllustrationKey = pictures[cards % 12] ?? null; // Every second card has none.
    const { id } = store.createThread({ title, chatSettings: { stickyBackgroundIllustrationKey } });
    const added = Array.from({ length: itemCount }, (_, index) => {
      const item = index + 1;
      const content = `Item ${item} of ${title}${' and some more words'.repeat((title.length * item) % 5)}`;
      const type = item % 2 ? 'todo' : 'idea';
      return newCardMessage({ threadId: id, type, content, isCompleted: item === 3 }, clock.now());
    });
    store.editMessages(id, { added });
  };
  sql.transaction(() => {
    if (option === 'chats') {
      for (const { title, items } of chats) addCard(title, items);
      return;
    }
    for (let card = 2; card <= cardCount; card += 1) addCard(`Card ${card}`, itemsPerCard);
    addCard(longCard.title, longCard.items);
  });
  sql.close();
}

fillCards().then(
  () => postMessage('filled'),
  (error) => postMessage(String(error)),
);
