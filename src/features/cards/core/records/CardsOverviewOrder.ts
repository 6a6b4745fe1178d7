import { CardsOverviewOrderKind } from './enums';
import { isJsonMap, type JsonMap, lenientInt, strictList, strictText } from './valueCoding';

/** The user's own order of one overview list. */
export interface CardsOverviewOrder {
  readonly kind: CardsOverviewOrderKind;
  /** Trimmed, not empty, without duplicates. */
  readonly threadIds: readonly string[];
  /** Column 0 or 1 by card id; only the sticky grid has them. */
  readonly stickyMasonryColumns: ReadonlyMap<string, number>;
}

const entityIds: { readonly [K in CardsOverviewOrderKind]: string } = {
  sticky: 'overview_order_sticky_v1',
  stickyLinear: 'overview_order_sticky_linear_v1',
  chats: 'overview_order_chats_v1',
};

export const CardsOverviewOrder = {
  toJson({ kind, threadIds, stickyMasonryColumns }: CardsOverviewOrder): JsonMap {
    if (kind !== 'sticky') return { kind, threadIds };
    return { kind, threadIds, stickyMasonryColumns: Object.fromEntries(validColumns(stickyMasonryColumns)) };
  },

  /** Null when neither the JSON nor the caller knows which list it is. */
  fromJson(json: JsonMap, whenUnnamed: CardsOverviewOrderKind | null): CardsOverviewOrder | null {
    const kind = CardsOverviewOrderKind.find(strictText(json, 'kind')?.trim() ?? null) ?? whenUnnamed;
    if (!kind) return null;
    const threadIds = (strictList(json, 'threadIds') ?? []).map((id) => String(id ?? ''));
    const stickyMasonryColumns = kind === 'sticky' ? parseMasonryColumns(json.stickyMasonryColumns) : new Map();
    return { kind, threadIds: normalizeThreadIds(threadIds), stickyMasonryColumns };
  },

  /** The same three entities exist on every device. */
  entityId(kind: CardsOverviewOrderKind): string {
    return entityIds[kind];
  },

  kindOfEntity(entityId: string): CardsOverviewOrderKind | null {
    return CardsOverviewOrderKind.values.find((kind) => entityIds[kind] === entityId) ?? null;
  },
};

/** Trimmed, without empty ones; the first of equal ids keeps its place. */
export function normalizeThreadIds(ids: readonly string[]): readonly string[] {
  return [...new Set(ids.map((id) => id.trim()).filter(Boolean))];
}

export function parseMasonryColumns(value: unknown): ReadonlyMap<string, number> {
  return validColumns(isJsonMap(value) ? Object.entries(value) : []);
}

function validColumns(entries: Iterable<readonly [string, unknown]>): ReadonlyMap<string, number> {
  const columns = new Map<string, number>();
  for (const [id, value] of entries) {
    const column = lenientInt(value);
    if (id.trim() && (column === 0 || column === 1)) columns.set(id.trim(), column);
  }
  return columns;
}
