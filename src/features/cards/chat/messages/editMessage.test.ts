import type { Signal } from '@preact/signals';
import type { VNode } from 'preact';
import { expect, test } from 'vitest';
import { newCardMessage, openTestCardStore } from '#features/cards/core';
import { ThreadChatPageState } from '../state/ThreadChatPageState';
import type { ThreadChatServices } from '../state/ThreadChatServices';
import { editMessage } from './EditMessageSheet';

test('a text that was typed back as it was leaves no draft, which would undo what another device writes', async () => {
  const { cards, changes, clock, preferences } = await openTestCardStore();
  const thread = await cards.createThread({ title: 'Trip' });
  const message = newCardMessage({ threadId: thread.id, content: 'Tent' }, clock.now());
  await cards.editMessages(thread.id, { added: [message] });
  const navigator = {
    async push(render: (page: object) => VNode<{ onType: (text: string) => void }>) {
      const sheet = render({});
      for (const text of ['Tents', 'Tent']) sheet.props.onType(text);
    },
  };
  const services = { cards, changes, clock, preferences, navigator } as unknown as ThreadChatServices;
  const chat = new ThreadChatPageState(thread, services);
  await chat.load();
  await editMessage(chat, message);
  expect(await cards.loadDraft(thread.id, { messageId: message.id })).toBeNull();
});

test.each([
  ['only added to it', 'Tent for one, the green one', 'Tent for two, the green one'],
  ['wrote the same word anew', 'Boat for four', 'Tent for two'],
])('a message is edited while another device %s', async (_, theirs, expected) => {
  const { cards, changes, clock, preferences } = await openTestCardStore();
  const thread = await cards.createThread({ title: 'Trip' });
  const message = newCardMessage({ threadId: thread.id, content: 'Tent for one' }, clock.now());
  await cards.editMessages(thread.id, { added: [message] });
  const navigator = {
    async push(render: (page: object) => VNode<{ edit: { content: Signal<string> }; onType: (text: string) => void }>) {
      const { edit, onType } = render({}).props;
      await cards.changeMessage(thread.id, message.id, { content: theirs });
      edit.content.value = 'Tent for two';
      onType('Tent for two');
      return true;
    },
  };
  const services = { cards, changes, clock, preferences, navigator } as unknown as ThreadChatServices;
  const chat = new ThreadChatPageState(thread, services);
  await chat.load();
  await editMessage(chat, message);
  expect(await cards.loadMessage(thread.id, message.id)).toMatchObject({ content: expected });
  expect(chat.messages.find(message.id)?.content).toBe(expected);

  await cards.changeThread(thread.id, { title: 'Trip to the sea' });
  await chat.card.rename('Long trip', 'Trip');
  expect((await cards.loadThread(thread.id))?.title).toBe('Long trip to the sea');
});

const acts = [
  ['moves', 'Kitchen'],
  ['deletes', 'Trip'],
  ['puts in the trash with its conversation', 'Trip'],
  ['deletes for ever with its conversation', 'Trip'],
] as const;
test.each([...acts.map((act) => [...act, 'before'] as const), ...acts.map((act) => [...act, 'after'] as const)])(
  'a message that another device %s is in "%s", with what is typed, when that was %s the last letter',
  async (act, title, time) => {
    const { cards, changes, clock, preferences } = await openTestCardStore();
    const [kitchen, thread] = [
      await cards.createThread({ title: 'Kitchen' }),
      await cards.createThread({ title: 'Trip' }),
    ];
    const message = newCardMessage({ threadId: thread.id, content: 'Tent', type: 'todo' }, clock.now());
    await cards.editMessages(thread.id, { added: [message] });
    const navigator = {
      async push(render: (page: object) => VNode<{ edit: { content: Signal<string> }; onType: () => void }>) {
        const { edit, onType } = render({}).props;
        const write = () => {
          edit.content.value = 'Tent for two';
          onType();
        };
        if (time === 'after') write();
        if (act === 'moves') await cards.moveMessage(thread.id, message.id, kitchen.id, {});
        else if (act === 'deletes') await cards.deleteMessage(thread.id, message.id);
        else if (act.includes('trash')) await cards.trashThreads([thread.id]);
        else await cards.deleteThreadsForEver([thread.id]);
        await expect.poll(() => !chat.messages.find(message.id) || chat.card.isGone.value).toBe(true);
        if (time === 'before') write();
        return true;
      },
    };
    const services = { cards, changes, clock, preferences, navigator } as unknown as ThreadChatServices;
    const chat = new ThreadChatPageState(thread, services);
    await chat.load();
    await editMessage(chat, message);
    const { id } = title === 'Trip' ? thread : kitchen;
    expect(await cards.loadThread(id)).toMatchObject({ deletedAt: null });
    expect(await cards.loadMessages(id)).toMatchObject([{ content: 'Tent for two', type: 'todo' }]);
    expect(await cards.loadDraft(id, { messageId: message.id })).toBeNull();
  },
);
