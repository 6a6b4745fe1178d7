import { type CardMessage, type CardThread, CardTodoGroup, prioritiesFromHighest } from '#features/cards/core';
import { texts } from '#l10n';
import { TodoGroupEntry } from './TodoGroupEntry';

interface ExportSection {
  /** Null for the ungrouped items while nothing stands above them. */
  readonly name: string | null;
  readonly colorIndex: number | null;
  readonly isUngrouped: boolean;
  /** What is open comes first. */
  readonly items: readonly CardMessage[];
}

/** What earlier versions stored as the name of the ungrouped todos when nobody had chosen one. */
const unchosenNames: ReadonlySet<string> = new Set([
  '未分组',
  '未分組',
  'ungrouped',
  'desagrupados',
  'desagrupado',
  'non groupé',
  'nicht gruppiert',
  'グループ化されていない',
  '그룹 해제됨',
  'असमूहीकृत',
  'tidak dikelompokkan',
  'đã tách nhóm',
  'غير مجمعة',
]);

/** The todos and ideas of a note by group, in the order of the page, for people who see it elsewhere. */
export function exportSections(
  { chatSettings }: CardThread,
  messages: readonly CardMessage[],
  includesCompleted: boolean,
): readonly ExportSection[] {
  const { todoGroups, ungroupedName, ungroupedColorIndex } = chatSettings;
  const shown = messages.filter(({ type, isCompleted }) => type !== 'media' && (includesCompleted || !isCompleted));
  const sorted = shown.toSorted((a, b) => rank(a) - rank(b));
  const filled = TodoGroupEntry.listOf(chatSettings)
    .map(({ group }) => {
      const items = sorted.filter((item) => CardTodoGroup.resolveId(todoGroups, item.groupId) === (group?.id ?? null));
      return { group, items };
    })
    .filter(({ items }) => items.length > 0);
  const chosenName = ungroupedName?.trim() || null;
  const ownName = chosenName && !unchosenNames.has(chosenName.toLowerCase()) ? chosenName : null;
  return filled.map(({ group, items }, index) => ({
    name: group?.name ?? ownName ?? (index > 0 ? texts.value.ungrouped : null),
    colorIndex: group ? group.colorIndex : ungroupedColorIndex,
    isUngrouped: group === null,
    items,
  }));
}

function rank({ type, isCompleted, priority }: CardMessage): number {
  if (isCompleted) return 9;
  return type === 'idea' ? 8 : prioritiesFromHighest.indexOf(priority);
}
