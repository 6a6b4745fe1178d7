import { CardChatSettings, sharedKeys } from '#features/cards/core';
import { type Preferences, parseJson } from '#platform';

const key = sharedKeys.chatSettings;
/** A side without a name of its own has the usual one in the shown language. */
const noNames = { senderName: '', receiverName: '' };

/** How conversations look that have no look of their own. */
export class ChatGlobalSettings {
  constructor(private readonly preferences: Preferences) {}

  /** What is unreadable counts as never chosen. */
  load(): CardChatSettings {
    return asGlobalDefaults(CardChatSettings.fromJson(parseJson(this.preferences.getText(key)), noNames));
  }

  save(settings: CardChatSettings): void {
    this.preferences.setText(key, JSON.stringify(CardChatSettings.toJson(asGlobalDefaults(settings))));
  }
}

/** What a conversation shows: its own settings, and the shared ones wherever it has none. */
export function withGlobalAppearance(own: CardChatSettings, global: CardChatSettings): CardChatSettings {
  const { senderAvatarPath, receiverAvatarPath, chatBackgroundColorValue, chatBackgroundImagePath } = global;
  return {
    ...own,
    senderName: global.senderName,
    receiverName: global.receiverName,
    showAvatars: global.showAvatars,
    hideCompletedTodos: global.hideCompletedTodos,
    avatarAlignment: global.avatarAlignment,
    defaultAuthor: global.defaultAuthor,
    senderBubbleColorValue: global.senderBubbleColorValue,
    receiverBubbleColorValue: global.receiverBubbleColorValue,
    ...(own.avatarsUseGlobal && { senderAvatarPath, receiverAvatarPath }),
    ...(own.chatBackgroundUsesGlobal && { chatBackgroundColorValue, chatBackgroundImagePath }),
  };
}

/** Leaves out what belongs to one card alone. */
function asGlobalDefaults(settings: CardChatSettings): CardChatSettings {
  return {
    ...CardChatSettings.fromJson(null, noNames),
    senderName: settings.senderName,
    receiverName: settings.receiverName,
    showAvatars: settings.showAvatars,
    hideCompletedTodos: settings.hideCompletedTodos,
    avatarAlignment: settings.avatarAlignment,
    senderAvatarPath: settings.senderAvatarPath,
    receiverAvatarPath: settings.receiverAvatarPath,
    defaultAuthor: settings.defaultAuthor,
    chatBackgroundColorValue: settings.chatBackgroundColorValue,
    chatBackgroundImagePath: settings.chatBackgroundImagePath,
    senderBubbleColorValue: settings.senderBubbleColorValue,
    receiverBubbleColorValue: settings.receiverBubbleColorValue,
  };
}
