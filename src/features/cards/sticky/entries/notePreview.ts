import { previewItems } from '#features/cards/appearance';
import { type CardChatSettings, type CardMessage, CardTodoGroup, ungroupedTodoGroupId } from '#features/cards/core';
import { TodoGroupEntry } from '#features/cards/todos';

/** A line of the small picture of a note: an item, or the group whose items follow. */
export type PreviewRow = { readonly item: CardMessage } | { readonly group: TodoGroupEntry };

const mostItems = 32;
const mostRows = 4;

/** The first lines of a note by its groups. A group begins only where one of its items has room, too. */
export function notePreview(items: readonly CardMessage[], settings: CardChatSettings): readonly PreviewRow[] {
  const shown = previewItems(items, mostItems).slice(0, mostItems);
  const groupOf = ({ groupId }: CardMessage) => {
    return CardTodoGroup.resolveId(settings.todoGroups, groupId) ?? ungroupedTodoGroupId;
  };
  const rows: PreviewRow[] = [];
  for (const group of TodoGroupEntry.listOf(settings)) {
    const members = shown.filter((item) => groupOf(item) === group.id);
    const needsHeader = group.group !== null || rows.length > 0;
    if (members.length === 0 || rows.length >= mostRows - 1) continue;
    if (needsHeader) rows.push({ group });
    rows.push(...members.slice(0, mostRows - rows.length).map((item) => ({ item })));
  }
  return rows;
}
