import { openMediaGallery } from '#features/cards/attachments';
import { chatAttachmentActions } from './messages/openChatAttachment';
import { CardChatCalendarPage } from './search/CardChatCalendarPage';
import { CardChatSearchPage } from './search/CardChatSearchPage';
import { CardChatSettingsPage } from './settings/CardChatSettingsPage';
import { type ChatScrollTarget, ThreadChatPageState } from './state/ThreadChatPageState';
import { ThreadChatPage } from './ThreadChatPage';

/** Opens a conversation; what leads on from there opens above it. */
export async function openChat(chat: ThreadChatPageState): Promise<void> {
  void chat.load(); // The messages come while the page is made.
  await chat.services.navigator.push((page) => (
    <ThreadChatPage state={chat} page={page} onOpenSettings={() => openSettings(chat)} />
  ));
  chat.close();
}

function openSettings(chat: ThreadChatPageState): void {
  void chat.services.navigator.push(() => <CardChatSettingsPage chat={chat} onOpenSearch={() => openSearch(chat)} />);
}

function openSearch(chat: ThreadChatPageState): void {
  void chat.services.navigator.push(() => (
    <CardChatSearchPage
      chat={chat}
      onOpenCalendar={() => openCalendar(chat)}
      onOpenMedia={() => void chat.run(() => openMedia(chat))}
      onOpenMessage={(id) => openAt(chat, { id, block: 'center' })}
    />
  ));
}

async function openMedia(chat: ThreadChatPageState): Promise<void> {
  const { services, thread } = chat;
  const messages = await services.cards.loadMessages(thread.peek().id);
  const { remove } = chatAttachmentActions(chat);
  await openMediaGallery(services, messages, { locate: ({ id }) => openAt(chat, { id, block: 'center' }), remove });
}

function openCalendar(chat: ThreadChatPageState): void {
  void chat.services.navigator.push(() => (
    <CardChatCalendarPage chat={chat} onOpenMessage={(id) => openAt(chat, { id, block: 'start' })} />
  ));
}

/** The same conversation at another place. It lies above the search, so that Back leads to the other finds. */
function openAt(
  { thread, services, composer }: ThreadChatPageState,
  focus: Pick<ChatScrollTarget, 'id' | 'block'>,
): void {
  void openChat(new ThreadChatPageState(thread.peek(), services, focus, composer));
}
