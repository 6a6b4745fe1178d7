import { pluralIn } from '#l10n/plural';

const plural = pluralIn('en');

export const countNotes = (count: number) => plural(count, { one: `${count} note`, other: `${count} notes` });
export const countItems = (count: number) => plural(count, { one: `${count} item`, other: `${count} items` });
export const countTemplates = (count: number) =>
  plural(count, { one: `${count} template`, other: `${count} templates` });
export const countCopies = (count: number) => plural(count, { one: `${count} copy`, other: `${count} copies` });
