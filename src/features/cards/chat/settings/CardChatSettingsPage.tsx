import './CardChatSettingsPage.css';
import avatars from 'icon:ic:outline-account-circle';
import icon from 'icon:ic:outline-category';
import bubbles from 'icon:ic:outline-forum';
import note from 'icon:ic:outline-sticky-note-2';
import hidden from 'icon:ic:outline-visibility-off';
import background from 'icon:ic:outline-wallpaper';
import search from 'icon:ic:round-search';
import { useMemo } from 'preact/hooks';
import { CardIconBadge, CardPageBackground } from '#features/cards/appearance';
import { allTexts } from '#l10n/later';
import { GroupedCard, GroupedPageScaffold, SettingsRow, SettingsToggleRow, Unfolding } from '#ui_kit';
import { pickCardIcon } from '#ui_kit/icons';
import type { ThreadChatPageState } from '../state/ThreadChatPageState';
import { ChatAppearance } from './ChatAppearance';
import { showChatBackgroundSheet } from './ChatBackgroundSheet';
import { showChatBubbleColorSheet } from './ChatBubbleColorSheet';
import { ChatSideRow } from './ChatSideRow';
import { ConversationIconCustomEmojis } from './ConversationIconCustomEmojis';
import { chatBubbleStyle } from './chatBubbleStyle';

interface CardChatSettingsPageProps {
  readonly chat: ThreadChatPageState;
  readonly onOpenSearch: () => void;
}

/** How the conversation looks, and the way to what was said in it. */
export function CardChatSettingsPage({ chat, onOpenSearch }: CardChatSettingsPageProps) {
  const t = allTexts.value;
  const { navigator, files } = chat.services;
  const appearance = useMemo(() => new ChatAppearance(chat), [chat]);
  const thread = chat.thread.value;
  const settings = chat.settings.value;
  const chooseIcon = async () => {
    const key = await pickCardIcon(
      navigator,
      thread.chatSettings.leadingIconKey,
      new ConversationIconCustomEmojis(chat.services.preferences),
    );
    if (key !== undefined) await appearance.changeIcon(key);
  };
  return (
    <GroupedPageScaffold title={t.conversationSettings} onBack={() => navigator.back()}>
      <GroupedCard>
        <SettingsRow
          icon={icon}
          title={t.conversationIcon}
          trailing={<CardIconBadge card={thread} size={30} />}
          onPress={() => void chooseIcon()}
        />
        <SettingsRow
          icon={background}
          title={t.chatBackground}
          trailing={
            <span class="chat-settings-background">
              <CardPageBackground
                reference={settings.chatBackgroundImagePath}
                colorValue={settings.chatBackgroundColorValue}
                files={files}
              />
            </span>
          }
          onPress={() => void showChatBackgroundSheet({ chat, appearance })}
        />
        <SettingsRow
          icon={bubbles}
          title={t.bubbleColor}
          trailing={<span class="chat-settings-bubbles" style={chatBubbleStyle(settings)} />}
          onPress={() => void showChatBubbleColorSheet({ chat, appearance })}
        />
      </GroupedCard>
      <GroupedCard>
        <SettingsToggleRow
          icon={avatars}
          title={t.showAvatars}
          isOn={settings.showAvatars}
          onChange={(showAvatars) => appearance.changeShared({ showAvatars })}
        />
        {(['sender', 'receiver'] as const).map((author) => (
          <Unfolding key={author} isOpen={settings.showAvatars}>
            <ChatSideRow author={author} chat={chat} appearance={appearance} />
          </Unfolding>
        ))}
        <SettingsToggleRow
          icon={hidden}
          title={t.hideCompletedTodos}
          isOn={settings.hideCompletedTodos}
          onChange={(hideCompletedTodos) => appearance.changeShared({ hideCompletedTodos })}
        />
        <SettingsToggleRow
          icon={note}
          title={t.showOnNotesPage}
          subtitle={t.hiddenFromNotesTabHint}
          isOn={!thread.hideFromStickyView}
          onChange={(isShown) => void appearance.setHiddenFromNotes(!isShown)}
        />
      </GroupedCard>
      <p class="chat-settings-scope">{t.sharedByAllConversations}</p>
      <GroupedCard>
        <SettingsRow icon={search} title={t.searchChatHistory} onPress={onOpenSearch} />
      </GroupedCard>
    </GroupedPageScaffold>
  );
}
