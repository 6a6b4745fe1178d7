import { pluralIn } from '#l10n/plural';

const plural = pluralIn('de');

export const countNotes = (count: number) => plural(count, { one: `${count} Notiz`, other: `${count} Notizen` });
export const countItems = (count: number) => plural(count, { one: `${count} Eintrag`, other: `${count} Einträge` });
export const countTemplates = (count: number) => plural(count, { one: `${count} Vorlage`, other: `${count} Vorlagen` });
export const countCopies = (count: number) => plural(count, { one: `${count} Kopie`, other: `${count} Kopien` });
