import { pluralIn } from '#l10n/plural';

const plural = pluralIn('es');

export const countNotes = (count: number) => plural(count, { one: `${count} nota`, other: `${count} notas` });
export const countItems = (count: number) => plural(count, { one: `${count} elemento`, other: `${count} elementos` });
export const countTemplates = (count: number) =>
  plural(count, { one: `${count} plantilla`, other: `${count} plantillas` });
export const countCopies = (count: number) => plural(count, { one: `${count} copia`, other: `${count} copias` });
