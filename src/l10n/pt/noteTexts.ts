import type { Texts } from '#l10n';
import { pluralIn } from '#l10n/plural';

const plural = pluralIn('pt');

export const noteTexts: Partial<Texts> = {
  selectedCount: (count) =>
    plural(count, { zero: 'Nenhum selecionado', one: '1 selecionado', other: `${count} selecionado` }),
  searchTodosOrNotesHint: 'Pesquisar tarefas ou notas...',
};
