import type { CardTemplate } from '#features/cards/core';

interface TemplatePreviewLine {
  readonly text: string;
  /** It names the group that the following items belong to. */
  readonly isGroup: boolean;
}

const maxLines = 4;

/** The first items of a template, those without a group before the groups; and how many more there are. */
export function templatePreviewLines(template: CardTemplate) {
  const items = template.items
    .map((text, position) => ({ text: text.trim(), groupId: template.itemGroupIds[position]?.trim() }))
    .filter(({ text }) => text);
  const known = new Set(template.groups.map((group) => group.id));
  const lines: TemplatePreviewLine[] = [];
  let shownItems = 0;
  const add = (members: typeof items) => {
    for (const { text } of members.slice(0, maxLines - lines.length)) {
      lines.push({ text, isGroup: false });
      shownItems += 1;
    }
  };
  add(items.filter(({ groupId }) => !groupId || !known.has(groupId)));
  for (const { id, name } of template.groups) {
    const members = items.filter(({ groupId }) => groupId === id);
    if (!members.length) continue;
    if (lines.length >= maxLines - 1) break; // A group's name alone says nothing.
    lines.push({ text: name, isGroup: true });
    add(members);
  }
  return { lines, remaining: items.length - shownItems };
}
