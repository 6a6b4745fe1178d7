import { CardTodoGroup } from '#features/cards/core';
import type { StickyNoteState } from '../state/StickyNoteState';

/** False when the note has neither texts nor groups. */
export async function saveNoteAsTemplate(note: StickyNoteState, name: string): Promise<boolean> {
  const { colorValue, chatSettings, stickySettings } = note.thread.value;
  const groups = chatSettings.todoGroups;
  // Photos and the like have no text: what stands there is what the app calls them.
  const items = note.items.messages().filter(({ type, content }) => type !== 'media' && content.trim());
  if (items.length + groups.length === 0) return false;
  await note.services.cards.saveTemplate({
    id: `user_${crypto.randomUUID()}`,
    name: name.trim(),
    items: items.map(({ content }) => content.trim()),
    itemGroupIds: items.map(({ groupId }) => CardTodoGroup.resolveId(groups, groupId)),
    // An idea may have been a todo once, and still remember how urgent it was.
    itemPriorities: items.map(({ type, priority }) => (type === 'todo' ? priority : 'none')),
    groups: CardTodoGroup.sorted(groups),
    colorValue,
    stickyIconKey: stickySettings.iconKey.trim() || null,
    stickyBackgroundIllustrationKey: chatSettings.stickyBackgroundIllustrationKey,
    stickyBackgroundIllustrationOpacity: chatSettings.stickyBackgroundIllustrationOpacity,
    stickyBackgroundImagePath: chatSettings.stickyBackgroundImagePath,
    stickyBackgroundImageOpacity: chatSettings.stickyBackgroundImageOpacity,
  });
  return true;
}
