import { signal } from '@preact/signals';
import { expect, test } from 'vitest';
import type { OverdueTodo } from '#features/cards/reminders/store';
import { OverdueFilter } from './OverdueFilter';

test.each([
  ['creme', ['Buy Crème']],
  ['home  buy', ['Buy Crème', 'Buy milk']],
  ['milk office', []],
  [' ', ['Buy Crème', 'Buy milk', 'Call']],
])('a search for "%s" finds all words in any order, whatever their accents', (query, found) => {
  const cards = { 'Buy Crème': 'Home', 'Buy milk': 'Home', Call: 'Office' };
  const todos = Object.entries(cards).map(([content, cardTitle]) => {
    return { reminder: { cardId: cardTitle, cardTitle, item: { content, priority: 'none' } }, at: 0 } as OverdueTodo;
  });
  const filter = new OverdueFilter(signal(todos), ({ reminder }) => [reminder.item?.content ?? '', reminder.cardTitle]);
  filter.query.value = query;
  expect(filter.shown.value.map(({ reminder }) => reminder.item?.content)).toEqual(found);
});
