import type { SqlRow } from '#platform';
import { blobHashFromImagePath, cardsBlobRelativePath } from './blobPaths';
import { CardTodoGroup } from './CardTodoGroup';
import { CardMessagePriority } from './enums';
import { type LaterValues, laterFields, laterRow, withLater } from './laterValues';
import {
  decodeJsonList,
  decodeJsonMap,
  isJsonMap,
  type JsonMap,
  lenientDouble,
  lenientInt,
  required,
  strictList,
  strictText,
  textOfAny,
  trimmedTextOrNull,
} from './valueCoding';

/** A reusable checklist that new cards start from. */
export interface CardTemplate extends LaterValues {
  readonly id: string;
  readonly name: string;
  readonly items: readonly string[];
  /** By position of the item; a missing entry is ungrouped. */
  readonly itemGroupIds: readonly (string | null)[];
  /** By position of the item; a missing entry is "none". */
  readonly itemPriorities: readonly CardMessagePriority[];
  readonly groups: readonly CardTodoGroup[];
  readonly colorValue: number | null;
  readonly stickyIconKey: string | null;
  readonly stickyBackgroundIllustrationKey: string | null;
  readonly stickyBackgroundIllustrationOpacity: number | null;
  readonly stickyBackgroundImagePath: string | null;
  readonly stickyBackgroundImageOpacity: number | null;
}

export const CardTemplate = {
  /** The form for other devices: a picture of the attachment store goes by the digest of its file. */
  toJson(template: CardTemplate) {
    const { stickyBackgroundImagePath, ...appearance } = CardTemplate.appearanceJson(template);
    const hash = blobHashFromImagePath(template.stickyBackgroundImagePath);
    return {
      ...template.later,
      id: template.id,
      name: template.name,
      items: template.items,
      itemGroupIds: template.itemGroupIds,
      itemPriorities: template.itemPriorities,
      groups: template.groups.map(CardTodoGroup.toJson),
      appearance: hash ? { ...appearance, stickyBackgroundImageBlobHash: hash } : CardTemplate.appearanceJson(template),
    };
  },

  fromJson(json: JsonMap): CardTemplate {
    const items = strictList(json, 'items') ?? [];
    const isItem = (_: unknown, position: number) => position >= items.length || items[position] !== null;
    const appearance = isJsonMap(json.appearance) ? json.appearance : {};
    const fields = appearanceFields(appearance);
    const template = {
      id: strictText(json, 'id') ?? '',
      name: strictText(json, 'name') ?? '',
      items: items.filter(isItem).map(String),
      itemGroupIds: (strictList(json, 'itemGroupIds') ?? []).filter(isItem).map(textOfAny),
      itemPriorities: (strictList(json, 'itemPriorities') ?? [])
        .filter(isItem)
        .map((name) => CardMessagePriority.decode(name === null ? null : String(name), 'none')),
      groups: CardTodoGroup.listFromJson(strictList(json, 'groups') ?? []),
      ...fields,
      stickyBackgroundImagePath:
        fields.stickyBackgroundImagePath ?? cardsBlobRelativePath(appearance.stickyBackgroundImageBlobHash),
    };
    return withLater(template, json, {}, ['appearance', 'changedAtMicros']);
  },

  /** The columns of cards_templates. */
  toRow(template: CardTemplate): SqlRow {
    const items = template.items.map((text, index) => ({
      text,
      groupId: CardTemplate.itemGroupIdAt(template, index),
      priority: template.itemPriorities[index] ?? 'none',
    }));
    const appearance = CardTemplate.appearanceJson(template);
    return {
      id: template.id,
      name: template.name,
      items_json: JSON.stringify(items),
      groups_json: JSON.stringify(template.groups.map(CardTodoGroup.toJson)),
      appearance_json: Object.keys(appearance).length > 0 ? JSON.stringify(appearance) : null,
      ...laterRow(template),
    };
  },

  fromRow(row: SqlRow): CardTemplate {
    const items = decodeJsonList(strictText(row, 'items_json'))
      .map(storedItem)
      .filter((item) => item !== null);
    const template = {
      id: required(strictText(row, 'id'), 'id'),
      name: strictText(row, 'name') ?? '',
      items: items.map((item) => item.text),
      itemGroupIds: items.map((item) => item.groupId),
      itemPriorities: items.map((item) => item.priority),
      groups: CardTodoGroup.sorted(CardTodoGroup.listFromJson(decodeJsonList(strictText(row, 'groups_json')))),
      ...appearanceFields(decodeJsonMap(strictText(row, 'appearance_json'))),
    };
    return withLater(template, laterFields(row));
  },

  /** How cards made from the template look; only what is set. */
  appearanceJson(template: CardTemplate): JsonMap {
    const values = {
      colorValue: template.colorValue,
      stickyIconKey: trimmedTextOrNull(template.stickyIconKey),
      stickyBackgroundIllustrationKey: trimmedTextOrNull(template.stickyBackgroundIllustrationKey),
      stickyBackgroundIllustrationOpacity: template.stickyBackgroundIllustrationOpacity,
      stickyBackgroundImagePath: trimmedTextOrNull(template.stickyBackgroundImagePath),
      stickyBackgroundImageOpacity: template.stickyBackgroundImageOpacity,
    };
    return Object.fromEntries(Object.entries(values).filter(([, value]) => value !== null));
  },

  itemGroupIdAt(template: CardTemplate, index: number): string | null {
    return trimmedTextOrNull(template.itemGroupIds[index]);
  },
};

/** Older versions stored plain texts. */
function storedItem(value: unknown) {
  if (!isJsonMap(value)) {
    const text = textOfAny(value);
    return text === null ? null : { text, groupId: null, priority: 'none' as const };
  }
  const text = trimmedTextOrNull(strictText(value, 'text'));
  if (text === null) return null;
  const groupId = trimmedTextOrNull(strictText(value, 'groupId'));
  return { text, groupId, priority: CardMessagePriority.decode(strictText(value, 'priority'), 'none') };
}

function appearanceFields(json: JsonMap) {
  return {
    colorValue: lenientInt(json.colorValue),
    stickyIconKey: trimmedTextOrNull(json.stickyIconKey),
    stickyBackgroundIllustrationKey: trimmedTextOrNull(json.stickyBackgroundIllustrationKey),
    stickyBackgroundIllustrationOpacity: lenientDouble(json.stickyBackgroundIllustrationOpacity),
    stickyBackgroundImagePath: trimmedTextOrNull(json.stickyBackgroundImagePath),
    stickyBackgroundImageOpacity: lenientDouble(json.stickyBackgroundImageOpacity),
  };
}
