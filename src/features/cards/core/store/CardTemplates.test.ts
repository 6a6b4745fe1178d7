import { expect, test } from 'vitest';
import { englishTexts } from '#l10n/en';
import { CardTemplate } from '../records/CardTemplate';
import { openTestCardStore } from '../testing/openTestCardStore';
import { visibleChecklistTemplates } from './checklistTemplates';

test('a card from a template gets its texts, groups and priorities', async () => {
  const { store } = await openTestCardStore();
  const template = CardTemplate.fromJson({
    id: 't',
    name: 'List',
    items: ['Milk ', ' ', 'Eggs', 'Salt'],
    itemGroupIds: ['food', null, 'gone'],
    itemPriorities: ['high'],
    groups: [{ id: 'food', name: 'Food' }],
    appearance: { colorValue: 0, stickyBackgroundIllustrationKey: 'cafe' },
  });
  const card = store.createThreadFromTemplate(template);
  expect(card).toMatchObject({ title: 'List', templateId: 't', colorValue: 0, preview: 'Salt', previewType: 'todo' });
  expect(card.chatSettings).toMatchObject({ todoGroups: template.groups, stickyBackgroundIllustrationKey: 'cafe' });
  expect(store.loadThread(card.id)).toEqual(card);
  const items = store.loadMessages(card.id);
  expect(items.map(({ content, groupId, priority }) => [content, groupId, priority])).toEqual([
    ['Milk', 'food', 'high'],
    ['Eggs', null, 'none'],
    ['Salt', null, 'none'],
  ]);
  expect(items.map((item) => item.createdAt.micros - card.createdAt.micros)).toEqual([0, 2000, 3000]);
});

test('a deleted built-in template stays away until its mark goes', async () => {
  const { store } = await openTestCardStore();
  const names = () => visibleChecklistTemplates(store.loadTemplates(), englishTexts).map((template) => template.name);
  store.saveTemplate(CardTemplate.fromJson({ id: 'own', name: 'My list' }));
  expect(names()).toEqual(['Business trip essentials', 'My list', 'Travel packing list']);
  store.deleteTemplate('business_trip_v1');
  store.deleteTemplate('business_trip_v1');
  store.deleteTemplate('own');
  expect(names()).toEqual(['Travel packing list']);
  expect(store.loadTemplates()).toHaveLength(1);
});
