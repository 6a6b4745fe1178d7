import { expect, test } from 'vitest';
import { openTestCardStore, type TestCardStore } from '#features/cards/core';
import { at, TestPhone } from './TestPhone';
import { testStories } from './testStories';

testStories([
  [
    'three at the same minute',
    ['03-05 09:00 Milk', '03-05 09:00 Bread', '03-05 09:00 Eggs'],
    async (phone) => {
      for (const name of ['Milk', 'Bread', 'Eggs']) await phone.remind(name, '2026-03-05T09:00');
      await phone.waitUntil('2026-03-05T10:00');
    },
  ],
  [
    'the app reloaded a second before',
    ['03-05 09:00 Milk'],
    async (phone) => {
      await phone.remind('Milk', '2026-03-05T09:00');
      await phone.waitUntil('2026-03-05T08:59:59');
      await phone.reopenAt('2026-03-05T08:59:59.500');
      await phone.waitUntil('2026-03-05T10:00');
      await phone.reopenAt('2026-03-05T10:30');
      await phone.waitUntil('2026-03-05T11:00');
    },
  ],
  [
    'the computer asleep across the time',
    ['03-05 12:00 Milk'],
    async (phone) => {
      await phone.remind('Milk', '2026-03-05T09:00');
      await phone.waitUntil('2026-03-05T08:30');
      phone.skipTo('2026-03-05T12:00');
      await phone.waitUntil('2026-03-05T14:00');
    },
  ],
  [
    'the computer asleep for days',
    ['03-05 09:00 Milk', '03-10 12:00 Milk', '03-11 09:00 Milk'],
    async (phone) => {
      await phone.remind('Milk', '2026-03-05T09:00', { repeat: 'daily' });
      await phone.waitUntil('2026-03-05T11:59');
      phone.skipTo('2026-03-10T11:59:30');
      await phone.waitUntil('2026-03-11T10:00');
    },
  ],
  [
    'once after a clock an hour ahead, and again only for what it rang too early',
    ['03-05 09:30 Bread', '03-05 16:05 Eggs', '03-05 15:30 Eggs'],
    async (phone) => {
      await phone.remind('Bread', '2026-03-05T09:30');
      await phone.remind('Eggs', '2026-03-05T15:30');
      await phone.waitUntil('2026-03-05T14:50');
      await phone.reopenAt('2026-03-05T16:05'); // It is 15:05.
      await phone.reopenAt('2026-03-05T15:06');
      await phone.waitUntil('2026-03-05T17:00');
    },
  ],
  [
    'not again for what was ticked, when a clock an hour ahead is put right after the time',
    ['03-05 09:30 Bread', '03-05 16:05 all that is overdue', '03-05 15:40 Eggs'],
    async (phone) => {
      await phone.remind('Bread', '2026-03-05T09:30');
      await phone.remind('Eggs', '2026-03-05T15:30');
      await phone.remind('Milk', '2026-03-05T15:30');
      await phone.waitUntil('2026-03-05T14:50');
      await phone.reopenAt('2026-03-05T16:05'); // It is 15:05.
      phone.store.changeMessage(phone.card.id, phone.todo('Milk').item.id, { isCompleted: true });
      await phone.reopenAt('2026-03-05T15:40');
      await phone.reopenAt('2026-03-05T15:50');
    },
  ],
  [
    'once for each day after a clock a year ahead',
    ['03-05 09:00 Milk', '03-05 09:30 Bread', '03-05 14:00 Milk', '03-06 10:00 Milk', '03-07 09:00 Milk'],
    async (phone) => {
      await phone.remind('Milk', '2026-03-05T09:00', { repeat: 'daily' });
      await phone.remind('Bread', '2026-03-05T09:30');
      await phone.waitUntil('2026-03-05T13:00');
      await phone.reopenAt('2027-03-05T14:00');
      await phone.reopenAt('2026-03-06T10:00');
      await phone.waitUntil('2026-03-07T10:00');
    },
  ],
  [
    'days late, when a clock months ahead had rung for it before its time',
    ['08-01 10:00 Milk', '03-08 09:00 Milk'],
    async (phone) => {
      await phone.remind('Milk', '2026-03-06T09:00');
      await phone.reopenAt('2026-08-01T10:00'); // It is the 5th of March.
      await phone.reopenAt('2026-03-08T09:00');
    },
  ],
  [
    'only for what was missed, after a clock that had lost its time',
    ['03-05 09:00 Milk', '03-07 12:00 Bread'],
    async (phone) => {
      await phone.remind('Milk', '2026-03-05T09:00');
      await phone.remind('Bread', '2026-03-07T09:00');
      await phone.waitUntil('2026-03-05T10:00');
      await phone.reopenAt('1970-01-01T00:05');
      await phone.waitUntil('1970-01-01T02:00');
      await phone.reopenAt('2026-03-07T12:00');
    },
  ],
  [
    'changed to another time, as often as the user likes',
    ['03-05 10:00 Milk', '03-05 11:00 Milk'],
    async (phone) => {
      for (const time of ['09:00', '09:30', '10:00']) await phone.remind('Milk', `2026-03-05T${time}`);
      await phone.waitUntil('2026-03-05T10:30');
      await phone.remind('Milk', '2026-03-05T11:00');
      await phone.waitUntil('2026-03-05T12:00');
    },
  ],
  [
    'ticked and kept, not ticked and cleared',
    ['03-05 09:00 Milk'],
    async (phone) => {
      for (const name of ['Milk', 'Bread']) {
        await phone.remind(name, '2026-03-05T09:00');
        phone.store.changeMessage(phone.card.id, phone.todo(name).item.id, { isCompleted: true });
      }
      await phone.reminders.clearReminder(phone.todo('Bread'));
      await phone.waitUntil('2026-03-05T10:00');
    },
  ],
  [
    'moved to another note, with the time to which it was put off',
    ['03-05 09:00 Milk', '03-05 09:40 Bread'],
    async (phone) => {
      const { id } = phone.store.createThread({ title: 'Office' });
      await phone.remind('Milk', '2026-03-05T09:00');
      await phone.remind('Bread', '2026-03-05T09:30', { repeat: 'daily' });
      await phone.reminders.snoozeOccurrence(phone.todo('Bread'), at('2026-03-05T09:30'), at('2026-03-05T09:40'));
      for (const name of ['Milk', 'Bread']) phone.store.moveMessage(phone.card.id, phone.todo(name).item.id, id, {});
      await phone.waitUntil('2026-03-05T10:00');
    },
  ],
  [
    'silent in the trash, and again after it was restored; the archive rings',
    ['03-05 10:00 Bread', '03-05 11:00 Eggs'],
    async (phone) => {
      await phone.remind('Milk', '2026-03-05T09:00');
      await phone.remind('Bread', '2026-03-05T10:00');
      await phone.remind('Eggs', '2026-03-05T11:00');
      phone.store.trashThreads([phone.card.id]);
      await phone.waitUntil('2026-03-05T09:30');
      phone.store.restoreThreads([phone.card.id]);
      await phone.waitUntil('2026-03-05T10:30');
      phone.store.changeThread(phone.card.id, { isArchived: true });
      await phone.waitUntil('2026-03-05T12:00');
    },
  ],
  [
    'set, moved and cleared on another device',
    ['03-05 10:00 Milk'],
    async (phone) => {
      const other = await openTestCardStore();
      const bring = (from: TestCardStore, to: TestCardStore) => {
        const operations = from.exchange.listPendingOperations();
        from.exchange.deletePendingOperations(operations.map(({ opId }) => opId));
        to.exchange.applyIncomingOperations(operations);
      };
      await phone.remind('Milk', '2026-03-05T09:00');
      await phone.remind('Bread', '2026-03-05T09:00');
      bring(phone.store, other.store);
      other.clock.advance(Date.now() - other.clock.now().micros / 1000 + 1000);
      other.store.changeMessage(phone.card.id, 'milk', { reminderAt: at('2026-03-05T10:00') });
      other.store.changeMessage(phone.card.id, 'bread', { reminderAt: null });
      bring(other.store, phone.store);
      await phone.waitUntil('2026-03-05T12:00');
    },
  ],
  [
    'restored from a backup',
    ['03-05 10:00 Bread'],
    async (phone) => {
      await phone.remind('Milk', '2026-03-05T09:00');
      await phone.remind('Bread', '2026-03-05T10:00');
      const backup = phone.store.exchange.buildSnapshotOperations();
      phone.store.eraseAll();
      await phone.waitUntil('2026-03-05T09:30');
      phone.store.exchange.applyIncomingOperations(backup);
      await phone.waitUntil('2026-03-05T12:00');
    },
  ],
]);

test('a reminder rings with what its todo says by now', async () => {
  const phone = await TestPhone.start('2026-03-05T08:00');
  await phone.remind('Milk', '2026-03-05T09:00');
  phone.store.changeMessage(phone.card.id, 'milk', { content: 'Milk and bread' });
  await phone.waitUntil('2026-03-05T09:01');
  expect(phone.shown).toMatchObject([{ body: 'Milk and bread' }]);
});
