import { type LaterValues, withLater } from './laterValues';
import { readTextWriters, type TextWriters } from './textWriters';
import { isJsonMap, strictInteger, strictText } from './valueCoding';

/** A named, coloured group of todos inside one card or template. */
export interface CardTodoGroup extends LaterValues {
  readonly id: string;
  readonly name: string;
  readonly sortIndex: number;
  readonly colorIndex: number;
  /** Of its name. Groups that earlier versions of the app named last have none. */
  readonly textWriters?: TextWriters | undefined;
}

/** Stands for the items without a group where one is chosen. No item stores it. */
export const ungroupedTodoGroupId = '__todo_group_ungrouped__';

export const CardTodoGroup = {
  toJson({ id, name, sortIndex, colorIndex, textWriters, later }: CardTodoGroup) {
    return { ...later, id, name, sortIndex, colorIndex, ...(textWriters && { textWriters }) };
  },

  /** Null when there is no usable id or name; the list then leaves the group out. */
  fromJson(value: unknown): CardTodoGroup | null {
    if (!isJsonMap(value)) return null;
    const id = strictText(value, 'id')?.trim();
    const name = strictText(value, 'name')?.trim();
    if (!id || !name) return null;
    const sortIndex = strictInteger(value, 'sortIndex') ?? 0;
    const colorIndex = strictInteger(value, 'colorIndex') ?? 0;
    const group = { id, name, sortIndex, colorIndex, ...readTextWriters(value.textWriters) };
    return withLater(group, value, {}, ['textWriters']);
  },

  /** The usable groups of a list, in its order. */
  listFromJson(values: readonly unknown[]): readonly CardTodoGroup[] {
    return values.map(CardTodoGroup.fromJson).filter((group) => group !== null);
  },

  sorted(groups: readonly CardTodoGroup[]): readonly CardTodoGroup[] {
    return groups.toSorted((a, b) => a.sortIndex - b.sortIndex);
  },

  /** The id when one of the groups has it; else the item or choice that names it is ungrouped. */
  resolveId(groups: readonly CardTodoGroup[], id: string | null): string | null {
    const wanted = id?.trim();
    return groups.find((group) => group.id === wanted)?.id ?? null;
  },
};
