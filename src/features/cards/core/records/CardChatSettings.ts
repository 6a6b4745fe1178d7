import { blobHashFromImagePath, cardsBlobRelativePath } from './blobPaths';
import type { CardTextDefaults } from './CardTextDefaults';
import { CardTodoGroup } from './CardTodoGroup';
import { CardChatAvatarAlignment, CardMessageAuthor } from './enums';
import { type LaterValues, withLater } from './laterValues';
import { readTextWriters, type TextWriters } from './textWriters';
import {
  isJsonMap,
  type JsonMap,
  lenientDouble,
  lenientInt,
  lenientText,
  strictBoolean,
  strictInteger,
  strictText,
  trimmedTextOrNull,
} from './valueCoding';

/** How one card looks and behaves as a chat and as a note. */
export interface CardChatSettings extends LaterValues {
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
  /** Up to when what others did with the groups is known in this list. */
  readonly groupWriters?: TextWriters;
  /** Name, colour and place of the section of todos without a group. */
  readonly ungroupedName: string | null;
  readonly ungroupedColorIndex: number | null;
  readonly ungroupedSortIndex: number | null;
}

export const CardChatSettings = {
  /** The form that the database keeps. */
  toJson(settings: CardChatSettings) {
    return {
      ...settings.later,
      senderName: settings.senderName,
      receiverName: settings.receiverName,
      showAvatars: settings.showAvatars,
      hideCompletedTodos: settings.hideCompletedTodos,
      showCompletedInNote: settings.showCompletedInNote,
      avatarAlignment: settings.avatarAlignment,
      senderAvatarPath: settings.senderAvatarPath,
      receiverAvatarPath: settings.receiverAvatarPath,
      avatarsUseGlobal: settings.avatarsUseGlobal,
      defaultAuthor: settings.defaultAuthor,
      chatBackgroundColorValue: settings.chatBackgroundColorValue,
      chatBackgroundImagePath: settings.chatBackgroundImagePath,
      chatBackgroundUsesGlobal: settings.chatBackgroundUsesGlobal,
      senderBubbleColorValue: settings.senderBubbleColorValue,
      receiverBubbleColorValue: settings.receiverBubbleColorValue,
      draftInput: settings.draftInput,
      leadingIconKey: settings.leadingIconKey,
      ...whenSet('stickyBackgroundIllustrationKey', settings.stickyBackgroundIllustrationKey),
      ...whenSet('stickyBackgroundIllustrationOpacity', settings.stickyBackgroundIllustrationOpacity),
      ...whenSet('stickyBackgroundImagePath', settings.stickyBackgroundImagePath),
      ...whenSet('stickyBackgroundImageOpacity', settings.stickyBackgroundImageOpacity),
      todoGroups: settings.todoGroups.map(CardTodoGroup.toJson),
      ...whenSet('groupWriters', settings.groupWriters ?? null),
      ...whenSet('ungroupedName', settings.ungroupedName),
      ...whenSet('ungroupedColorIndex', settings.ungroupedColorIndex),
      ...whenSet('ungroupedSortIndex', settings.ungroupedSortIndex),
    };
  },

  /** The form for other devices: nothing that only makes sense here, and pictures by the digest of their file. */
  toSyncJson(settings: CardChatSettings, libraryImagePaths: readonly string[]) {
    const imageHash = blobHashFromImagePath(settings.stickyBackgroundImagePath);
    // Other devices cannot have a picture outside the attachment store; they keep their own.
    const isImageExchanged = imageHash !== null || !settings.stickyBackgroundImagePath?.trim();
    const libraryHashes = [imageHash, ...libraryImagePaths.map(blobHashFromImagePath)].filter((hash) => hash !== null);
    return {
      ...settings.later,
      senderName: settings.senderName,
      receiverName: settings.receiverName,
      showAvatars: settings.showAvatars,
      hideCompletedTodos: settings.hideCompletedTodos,
      showCompletedInNote: settings.showCompletedInNote,
      avatarAlignment: settings.avatarAlignment,
      defaultAuthor: settings.defaultAuthor,
      chatBackgroundColorValue: settings.chatBackgroundColorValue,
      leadingIconKey: settings.leadingIconKey,
      stickyBackgroundIllustrationKey: settings.stickyBackgroundIllustrationKey,
      stickyBackgroundIllustrationOpacity: settings.stickyBackgroundIllustrationOpacity,
      ...(isImageExchanged && {
        stickyBackgroundImageBlobHash: imageHash,
        stickyBackgroundImageOpacity: imageHash && settings.stickyBackgroundImageOpacity,
      }),
      stickyBackgroundImageLibraryBlobHashes: [...new Set(libraryHashes)],
      todoGroups: settings.todoGroups.map(CardTodoGroup.toJson),
      ...whenSet('groupWriters', settings.groupWriters ?? null),
      ungroupedName: settings.ungroupedName,
      ungroupedColorIndex: settings.ungroupedColorIndex,
      ungroupedSortIndex: settings.ungroupedSortIndex,
    };
  },

  fromJson(value: unknown, texts: CardTextDefaults): CardChatSettings {
    const json: JsonMap = isJsonMap(value) ? value : {};
    const iconKey = lenientText(json.leadingIconKey) ?? lenientText(json.leadingIcon);
    const settings = {
      senderName: strictText(json, 'senderName') ?? texts.senderName,
      receiverName: strictText(json, 'receiverName') ?? texts.receiverName,
      showAvatars: strictBoolean(json, 'showAvatars') ?? true,
      hideCompletedTodos: strictBoolean(json, 'hideCompletedTodos') ?? false,
      showCompletedInNote: strictBoolean(json, 'showCompletedInNote') ?? true,
      avatarAlignment: CardChatAvatarAlignment.decode(lenientText(json.avatarAlignment), 'center'),
      senderAvatarPath: strictText(json, 'senderAvatarPath'),
      receiverAvatarPath: strictText(json, 'receiverAvatarPath'),
      avatarsUseGlobal: json.avatarsUseGlobal !== false,
      defaultAuthor: CardMessageAuthor.decode(lenientText(json.defaultAuthor), 'sender'),
      chatBackgroundColorValue: strictInteger(json, 'chatBackgroundColorValue'),
      chatBackgroundImagePath: strictText(json, 'chatBackgroundImagePath'),
      chatBackgroundUsesGlobal: json.chatBackgroundUsesGlobal !== false,
      senderBubbleColorValue: strictInteger(json, 'senderBubbleColorValue'),
      receiverBubbleColorValue: strictInteger(json, 'receiverBubbleColorValue'),
      draftInput: strictText(json, 'draftInput') ?? '',
      leadingIconKey: trimmedTextOrNull(iconKey) ?? 'auto',
      stickyBackgroundIllustrationKey: trimmedTextOrNull(json.stickyBackgroundIllustrationKey),
      stickyBackgroundIllustrationOpacity: lenientDouble(json.stickyBackgroundIllustrationOpacity),
      stickyBackgroundImagePath: trimmedTextOrNull(json.stickyBackgroundImagePath),
      stickyBackgroundImageOpacity: lenientDouble(json.stickyBackgroundImageOpacity),
      todoGroups: CardTodoGroup.sorted(
        CardTodoGroup.listFromJson(Array.isArray(json.todoGroups) ? json.todoGroups : []),
      ),
      ...groupWritersIn(json),
      ungroupedName: trimmedTextOrNull(json.ungroupedName),
      ungroupedColorIndex: Number.isInteger(json.ungroupedColorIndex) ? lenientInt(json.ungroupedColorIndex) : null,
      ungroupedSortIndex: lenientInt(json.ungroupedSortIndex),
    };
    return withLater(settings, json, {}, others);
  },

  /** Reads the exchange form. What belongs to this device, or was not named, stays as the stored card has it. */
  fromSyncJson(value: unknown, stored: CardChatSettings | null, texts: CardTextDefaults): CardChatSettings {
    const json: JsonMap = { ...stored?.later, ...(isJsonMap(value) && value) };
    const namesImage = 'stickyBackgroundImageBlobHash' in json;
    const imagePath = cardsBlobRelativePath(json.stickyBackgroundImageBlobHash) ?? null;
    const incoming = CardChatSettings.fromJson(
      namesImage ? { ...json, stickyBackgroundImagePath: imagePath } : json,
      texts,
    );
    if (!stored) return incoming;
    const isNamed = (key: keyof CardChatSettings) => {
      if (key === 'stickyBackgroundImagePath') return namesImage;
      return key in json || key === 'later' || (key === 'leadingIconKey' && 'leadingIcon' in json);
    };
    const keys = Object.keys(incoming) as (keyof CardChatSettings)[];
    const kept = keys.filter((key) => deviceFields.has(key) || !isNamed(key));
    return { ...incoming, ...Object.fromEntries(kept.map((key) => [key, stored[key]])) };
  },
};

/** Fields of an earlier version and of the exchange form that the record has in another form. */
const others = [
  'groupWriters',
  'leadingIcon',
  'stickyBackgroundImageBlobHash',
  'stickyBackgroundImageLibraryBlobHashes',
];

const deviceFields: ReadonlySet<keyof CardChatSettings> = new Set<keyof CardChatSettings>([
  'senderAvatarPath',
  'receiverAvatarPath',
  'avatarsUseGlobal',
  'chatBackgroundColorValue',
  'chatBackgroundImagePath',
  'chatBackgroundUsesGlobal',
  'senderBubbleColorValue',
  'receiverBubbleColorValue',
  'draftInput',
]);

function groupWritersIn(json: JsonMap): Pick<CardChatSettings, 'groupWriters'> {
  const { textWriters: groupWriters } = readTextWriters(json.groupWriters);
  return groupWriters ? { groupWriters } : {};
}

function whenSet(key: keyof CardChatSettings, value: unknown): JsonMap {
  return value === null ? {} : { [key]: value };
}
