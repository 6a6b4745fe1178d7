import { pluralIn } from '#l10n/plural';

const plural = pluralIn('fr');

export const countNotes = (count: number) => plural(count, { one: `${count} note`, other: `${count} notes` });
export const countItems = (count: number) => plural(count, { one: `${count} élément`, other: `${count} éléments` });
export const countTemplates = (count: number) => plural(count, { one: `${count} modèle`, other: `${count} modèles` });
export const countCopies = (count: number) => plural(count, { one: `${count} copie`, other: `${count} copies` });
