/**
 * Keeps the two shortcuts of a note as a pair: parse reads it from stored names, toNames writes
 * names that parse reads back, and withItem gives a new pair with one place changed.
 */
const topShortcutItems = [
  'pin',
  'reminder',
  'search',
  'attachments',
  'toggleCompletedSection',
  'manageGroups',
  'share',
  'saveTemplate',
] as const;

/** What the user can have at hand beside the menu of a note. */
export type StickyTopShortcutItem = (typeof topShortcutItems)[number];

/** Two places; null is an empty one. */
export type StickyTopShortcutSlots = readonly [StickyTopShortcutItem | null, StickyTopShortcutItem | null];

const usual: StickyTopShortcutSlots = ['pin', 'reminder'];
const emptyName = 'none';

export const StickyTopShortcutSlots = {
  parse(names: readonly string[] | null): StickyTopShortcutSlots {
    const [first = '', second = ''] = (names ?? []).map((name) => name.trim());
    // Null, an empty list or unknown names alone give the usual pair, but ['none'] gives two empty
    // places.
    if (![first, second].some((name) => name === emptyName || itemOf(name))) return usual;
    return [itemOf(first), second === first ? null : itemOf(second)];
  },

  toNames: (slots: StickyTopShortcutSlots): readonly string[] => slots.map((item) => item ?? emptyName),

  /** An item has one place only. */
  withItem(
    [first, second]: StickyTopShortcutSlots,
    index: 0 | 1,
    item: StickyTopShortcutItem | null,
  ): StickyTopShortcutSlots {
    const other = index === 0 ? second : first;
    // Putting 'pin' at index 1 of ['pin', 'reminder'] gives [null, 'pin']: it leaves its old
    // place, and 'reminder' is replaced.
    const kept = other === item ? null : other;
    return index === 0 ? [item, kept] : [kept, item];
  },
};

function itemOf(name: string): StickyTopShortcutItem | null {
  return topShortcutItems.find((item) => item === name) ?? null;
}
