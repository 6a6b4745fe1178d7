import { pluralIn } from '#l10n/plural';

const plural = pluralIn('pt-BR');

export const countNotes = (count: number) => plural(count, { one: `${count} nota`, other: `${count} notas` });
export const countItems = (count: number) => plural(count, { one: `${count} item`, other: `${count} itens` });
export const countTemplates = (count: number) => plural(count, { one: `${count} modelo`, other: `${count} modelos` });
export const countCopies = (count: number) => plural(count, { one: `${count} cópia`, other: `${count} cópias` });
