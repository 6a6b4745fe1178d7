import type { VNode } from 'preact';
import { expect, test } from 'vitest';
import { newCardMessage, openTestCardStore } from '#features/cards/core';
import { editMessage } from './EditMessageSheet';
import { ThreadChatPageState } from './ThreadChatPageState';
import type { ThreadChatServices } from './ThreadChatServices';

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
