import type { CardChatSettings } from '../records/CardChatSettings';
import type { CardThread } from '../records/CardThread';
import { CardTodoGroup } from '../records/CardTodoGroup';
import { knowsAll, lastMicros, type TextWriters, withWriters } from '../records/textWriters';
import type { CardDrafts } from '../texts/CardDrafts';
import type { CardsSyncMetaStore } from './CardsSyncMetaStore';

/**
 * The groups of a card are one list, of which the later one wins. Each group tells who named it, and each list up to when it
 * knows of whom. So a group that is missing in one was either deleted there, or never heard of.
 */
export class GroupVersions {
  constructor(
    private readonly sync: CardsSyncMetaStore,
    private readonly drafts: CardDrafts,
  ) {}

  /** What is changed here, with the writers of its new names. */
  changed(before: CardThread | null, after: CardThread, micros: number): CardThread {
    const { todoGroups, groupWriters = {} } = after.chatSettings;
    const stored = before?.chatSettings.todoGroups ?? [];
    if (todoGroups === stored) return after;
    const ownId = this.sync.ensureSyncDeviceId();
    const textWriters = { [ownId]: Math.max(micros, lastMicros(groupWriters, ownId) + 1) };
    const groups = todoGroups.map((group) => {
      const same = find(stored, group.id);
      return { ...group, textWriters: same?.name === group.name ? same.textWriters : textWriters };
    });
    const isNamed = groups.some((group) => group.textWriters === textWriters);
    const outdated = stored.filter((group) => !group.textWriters && find(todoGroups, group.id)?.name !== group.name);
    const news = { ...(isNamed && textWriters), ...Object.fromEntries(outdated.map(({ id }) => [id, 1])) };
    const known = Object.keys(news).length > 0 && { groupWriters: { ...groupWriters, ...news } };
    const chatSettings = { ...after.chatSettings, todoGroups: groups, ...known };
    return { ...after, chatSettings };
  }

  /** What came from another device, with all that it lacks of the groups here; as it came when that is nothing. */
  joined(stored: CardThread, received: CardThread, micros: number): CardThread {
    return this.withTyped(stored, withUnheard(received, stored.chatSettings), micros);
  }

  /** The stored card with what a change that came too late did to the groups unheard. */
  withLate(stored: CardThread, late: CardChatSettings, micros: number): CardThread {
    return this.withTyped(stored, withUnheard(stored, late), micros);
  }

  /** A group that another device deleted stays, with its new name, while that is being typed here. */
  private withTyped(stored: CardThread, joined: CardThread, micros: number): CardThread {
    const { chatSettings } = joined;
    const typed = stored.chatSettings.todoGroups.flatMap((group) => {
      const isGone = !find(chatSettings.todoGroups, group.id);
      const name = isGone && this.drafts.load(stored.id, { groupId: group.id })?.trim();
      return name && name !== group.name ? [{ ...group, name }] : []; // Else whoever deleted it knew the name.
    });
    if (typed.length === 0) return joined;
    const todoGroups = CardTodoGroup.sorted([...chatSettings.todoGroups, ...typed]);
    return this.changed(joined, { ...joined, chatSettings: { ...chatSettings, todoGroups } }, micros);
  }
}

/** The card with what whoever changed it last had not heard of; the same one when that is nothing. */
function withUnheard(card: CardThread, others: CardChatSettings): CardThread {
  const { todoGroups, groupWriters = {} } = card.chatSettings;
  const { groupWriters: otherWriters } = others;
  if (!otherWriters) return card;
  const kept = todoGroups.flatMap((group) => {
    const { id, textWriters = {} } = group;
    const other = find(others.todoGroups, id);
    if (!other) return isDeleted(group, otherWriters) ? [] : [group];
    if (knowsAll(groupWriters, other.textWriters ?? {})) return [group];
    const { name } = knowsAll(otherWriters, textWriters) ? other : group;
    return [{ ...group, name, textWriters: withWriters(textWriters, other.textWriters ?? {}) }];
  });
  const added = others.todoGroups.filter(({ id, textWriters = {} }) => {
    return !find(todoGroups, id) && !knowsAll(groupWriters, textWriters);
  });
  const isSame =
    added.length === 0 && kept.length === todoGroups.length && kept.every((group, at) => group === todoGroups[at]);
  if (isSame && knowsAll(groupWriters, otherWriters)) return card;
  const chatSettings = {
    ...card.chatSettings,
    todoGroups: CardTodoGroup.sorted([...kept, ...added]),
    groupWriters: withWriters(groupWriters, otherWriters),
  };
  return { ...card, chatSettings };
}

/** A restored list takes the place of all that was done to it before. */
export function restoredGroups(settings: CardChatSettings, textWriters: TextWriters): CardChatSettings {
  const todoGroups = settings.todoGroups.map((group) => ({ ...group, textWriters }));
  return { ...settings, todoGroups, groupWriters: textWriters };
}

/** Of a group that only earlier versions of the app named, the list where it was named anew or deleted has the id. */
function isDeleted({ id, textWriters }: CardTodoGroup, groupWriters: TextWriters): boolean {
  return textWriters ? knowsAll(groupWriters, textWriters) : id in groupWriters;
}

function find(groups: readonly CardTodoGroup[], wanted: string): CardTodoGroup | undefined {
  return groups.find(({ id }) => id === wanted);
}
