import {
  blobHashFromImagePath,
  type CardChatSettings,
  type CardMessageAuthor,
  cardsBlobRelativePath,
  removeUnnamedFiles,
} from '#features/cards/core';
import type { ThreadChatPageState } from '../state/ThreadChatPageState';

/** Where a change of the look applies: here, or in every conversation that has no look of its own. */
export type ChatAppearanceScope = 'currentConversation' | 'global';

type ChatBackground = Pick<CardChatSettings, 'chatBackgroundColorValue' | 'chatBackgroundImagePath'>;

const noBackground: ChatBackground = { chatBackgroundColorValue: null, chatBackgroundImagePath: null };

/** What the user can change about the look of conversations. */
export class ChatAppearance {
  constructor(private readonly chat: ThreadChatPageState) {}

  /** Names, bubbles, avatars and hidden todos are the same in all conversations. */
  changeShared(fields: Partial<CardChatSettings>): void {
    const { globalSettings, messages } = this.chat;
    globalSettings.save({ ...globalSettings.load(), ...fields });
    if (fields.hideCompletedTodos !== undefined) void this.chat.run(() => messages.reload());
  }

  async changeIcon(leadingIconKey: string): Promise<void> {
    await this.changeOwn({ leadingIconKey });
  }

  async setHiddenFromNotes(hideFromStickyView: boolean): Promise<void> {
    const { cards } = this.chat.services;
    await this.chat.run(() => cards.changeThread(this.chat.thread.peek().id, { hideFromStickyView }));
  }

  async setBackground(scope: ChatAppearanceScope, background: Partial<ChatBackground>): Promise<void> {
    const isGlobal = scope === 'global';
    await this.replacePictures(async () => {
      const { chatBackgroundColorValue, chatBackgroundImagePath } = this.backgroundOf(scope);
      const next = { chatBackgroundColorValue, chatBackgroundImagePath, ...background };
      if (isGlobal) this.changeShared(next);
      await this.changeOwn({ ...(isGlobal ? noBackground : next), chatBackgroundUsesGlobal: isGlobal });
    });
  }

  /** The conversation has no background of its own any more; for all of them, the app's own comes back. */
  async restoreBackground(scope: ChatAppearanceScope): Promise<void> {
    await this.replacePictures(async () => {
      if (scope === 'global') this.changeShared(noBackground);
      await this.changeOwn({ ...noBackground, chatBackgroundUsesGlobal: true });
    });
  }

  /** What a scope shows. A conversation without a background of its own shows the shared one. */
  backgroundOf(scope: ChatAppearanceScope): ChatBackground {
    return scope === 'global' ? this.chat.globalSettings.load() : this.chat.settings.value;
  }

  async setAvatar(scope: ChatAppearanceScope, author: CardMessageAuthor, path: string): Promise<void> {
    const [field, otherField] =
      author === 'sender'
        ? (['senderAvatarPath', 'receiverAvatarPath'] as const)
        : (['receiverAvatarPath', 'senderAvatarPath'] as const);
    await this.replacePictures(async () => {
      const otherPath = this.chat.settings.peek()[otherField];
      // Either both sides follow the shared pictures or none does; one that is only here must not go with this change.
      const isOtherOwn = otherPath !== null && otherPath !== this.chat.globalSettings.load()[otherField];
      if (scope === 'global') this.changeShared({ [field]: path });
      await this.changeOwn(
        scope === 'global' && !isOtherOwn
          ? { senderAvatarPath: null, receiverAvatarPath: null, avatarsUseGlobal: true }
          : { [field]: path, [otherField]: otherPath, avatarsUseGlobal: false },
      );
    });
  }

  /** Gives the path by which settings name the picture. */
  async addPicture(picture: Blob): Promise<string | null> {
    const { hash } = await this.chat.services.files.add(picture);
    return cardsBlobRelativePath(hash);
  }

  private async changeOwn(chatSettings: Partial<CardChatSettings>): Promise<void> {
    const { cards } = this.chat.services;
    await this.chat.run(() => cards.changeThread(this.chat.thread.peek().id, { chatSettings }));
  }

  /** Removes the files of pictures that nothing names any more after the change. */
  private async replacePictures(change: () => Promise<void>): Promise<void> {
    const { cards, files } = this.chat.services;
    const before = [this.chat.settings.peek(), this.chat.globalSettings.load()];
    await change();
    const hashes = before
      .flatMap((look) => [look.chatBackgroundImagePath, look.senderAvatarPath, look.receiverAvatarPath])
      .map(blobHashFromImagePath)
      .filter((hash) => hash !== null);
    await this.chat.run(() => removeUnnamedFiles(cards, files, hashes));
  }
}
