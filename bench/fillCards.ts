import { newCardMessage, TestCardStore } from '#features/cards/core';
import { openStoredSql, PreferencesTable, SystemClock, Time } from '#platform';

const option = location.search.slice(1);
const cardCount = Number(option);
const itemsPerCard = 10;
const pictures = ['food', 'books', 'cafe', 'travel', 'music', 'plants'];
const remindedCards = 500;
const longCard = { title: 'Long card', items: 500 };
const chats = [
  { title: 'Short chat', items: 20 },
  { title: 'Long chat', items: 20_000 },
];

/** Fills the store with what the address of this script names. It uses the code of the app itself. */
async function fillCards(): Promise<void> {
  const sql = await openStoredSql('cards_v1.sqlite');
  const clock = new SystemClock();
  const texts = { senderName: 'Me', receiverName: 'Other' };
  const store = new TestCardStore({ sql, clock, preferences: new PreferencesTable(sql), texts });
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
  const remindOfEach = () => {
    store.loadThreads().forEach(({ id }, index) => {
      const [todo] = store.loadMessages(id);
      const repeat = index % 5 ? 'never' : 'daily';
      const time = { ...clock.now(), micros: clock.now().micros + (index - 100) * 3_600_000_000 };
      const rule = { repeat, alertMinutesBefore: 0, alertMethod: 'alert', until: null, isAllDay: false } as const;
      if (todo)
        store.changeMessage(id, todo.id, {
          reminderAt: time,
          recurrenceRule: rule,
          reminderToCalendar: repeat === 'daily',
        });
    });
  };
  /** Four a card, over the weeks around today. */
  const fillSchedule = () => {
    store.loadThreads().forEach(({ id }, card) => {
      for (const [index, todo] of store.loadMessages(id).slice(0, 4).entries()) {
        const time = new Date();
        time.setDate(time.getDate() + ((card * 4 + index) % 90) - 45);
        time.setHours(7 + (card % 15), (card * 7) % 60, 0, 0);
        store.changeMessage(id, todo.id, { reminderAt: Time.fromDate(time), reminderToAlarm: true });
      }
    });
  };
  sql.transaction(() => {
    if (option === 'schedule') {
      for (let card = 1; card <= remindedCards; card += 1) addCard(`Card ${card}`, itemsPerCard);
      return fillSchedule();
    }
    if (option === 'reminders') {
      for (let card = 1; card <= remindedCards; card += 1) addCard(`Card ${card}`, itemsPerCard);
      return remindOfEach();
    }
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
