import type { Texts } from '#l10n';

export const todoTexts: Partial<Texts> = {
  deleteGroupQuestion: 'Eliminar o grupo?',
  deleteGroupWithTodosMessage: (groupName, count) =>
    `Há ${count} tarefas em “${groupName}”, incluindo as concluídas. Pode mantê-las movendo-as para Sem grupo ou eliminá-las com o grupo.`,
  deleteGroupOnly: 'Eliminar só o grupo',
  deleteGroupAndTodos: 'Eliminar o grupo e as tarefas',
};
