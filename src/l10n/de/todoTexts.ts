import type { Texts } from '#l10n';

export const todoTexts: Partial<Texts> = {
  collapseName: (name) => `${name} einklappen`,
  deleteGroupWithTodosMessage: (groupName, count) =>
    `In „${groupName}“ gibt es ${count} Aufgaben, einschließlich erledigter. Du kannst sie behalten, indem du sie nach Ohne Gruppe verschiebst, oder sie mit der Gruppe löschen.`,
};
