import { expect, test } from 'vitest';
import { openMemorySql, PreferencesTable } from '#platform';
import { MailPhone } from '../testing/MailPhone';
import { messageReminderKey, reminderPreferenceKey } from './reminderPreferences';

test.each<[string, (phone: MailPhone, other: MailPhone, move: (by: MailPhone) => void) => void]>([
  ['here', (phone, _, move) => move(phone)],
  ['on another phone', (_, other, move) => move(other)],
  [
    'on another phone while its text was changed here',
    (phone, other, move) => {
      move(other);
      phone.store.changeMessage(phone.cardIds[0] ?? '', 'call', { content: 'Call Ana' });
    },
  ],
])('a day that was skipped stays so when its entry was moved to another note %s', async (_, act) => {
  const databases = await Promise.all([0, 1].map(() => openMemorySql()));
  const phones = databases.map((sql, number) => new MailPhone(sql, number));
  const [phone, other] = phones as [MailPhone, MailPhone];
  phone.store.createFilledThreads([
    { title: 'List', items: [{ id: 'call', content: 'Call' }] },
    { title: 'Work', items: [] },
  ]);
  MailPhone.settle(phones);
  const [from = '', to = ''] = phone.cardIds;
  const skippedIn = (cardId: string) => reminderPreferenceKey('skipped', messageReminderKey(cardId, 'call'));
  new PreferencesTable(phone.sql).setTextList(skippedIn(from), ['1709715600000']);
  phone.restart();
  act(phone, other, ({ store }) => store.moveMessage(from, 'call', to, {}));
  MailPhone.settle(phones);
  const preferences = new PreferencesTable(phone.sql);
  expect(preferences.getTextList(skippedIn(to))).toEqual(['1709715600000']);
  expect(preferences.has(skippedIn(from))).toBe(false);
});
