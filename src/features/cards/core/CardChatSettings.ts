import type { CardTodoGroup } from './CardTodoGroup';
import type { CardChatAvatarAlignment, CardMessageAuthor } from './enums';

/** How one card looks and behaves as a chat and as a note. */
export interface CardChatSettings {
  readonly senderName: string;
  readonly receiverName: string;
  readonly showAvatars: boolean;
  readonly hideCompletedTodos: boolean;
  readonly showCompletedInNote: boolean;
  readonly avatarAlignment: CardChatAvatarAlignment;
  readonly senderAvatarPath: string | null;
  readonly receiverAvatarPath: string | null;
  /** The app-wide avatars are used instead of this card's. */
  readonly avatarsUseGlobal: boolean;
  /** Author of new items. */
  readonly defaultAuthor: CardMessageAuthor;
  readonly chatBackgroundColorValue: number | null;
  readonly chatBackgroundImagePath: string | null;
  /** The app-wide chat background is used instead of this card's. */
  readonly chatBackgroundUsesGlobal: boolean;
  readonly senderBubbleColorValue: number | null;
  readonly receiverBubbleColorValue: number | null;
  /** Text typed in the chat and not yet sent. */
  readonly draftInput: string;
  /** Icon before the card's title; "auto" lets the list choose. */
  readonly leadingIconKey: string;
  /** A built-in illustration behind the note. */
  readonly stickyBackgroundIllustrationKey: string | null;
  readonly stickyBackgroundIllustrationOpacity: number | null;
  /** A picture behind the note: a path below "cards/blobs/sha256", or another file of this device. */
  readonly stickyBackgroundImagePath: string | null;
  readonly stickyBackgroundImageOpacity: number | null;
  /** In ascending sortIndex. */
  readonly todoGroups: readonly CardTodoGroup[];
  /** Name, colour and place of the section of todos without a group. */
  readonly ungroupedName: string | null;
  readonly ungroupedColorIndex: number | null;
  readonly ungroupedSortIndex: number | null;
}
