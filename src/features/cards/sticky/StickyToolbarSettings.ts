const items = ['addTodo', 'addIdea', 'appearance', 'media', 'camera', 'sections', 'file'] as const;

/** A tool of the bar below a note. Undo and redo have their fixed place beside them. */
type StickyToolbarItem = (typeof items)[number];

/** Which tools the bar shows, and in which order. */
export interface StickyToolbarSettings {
  readonly order: readonly StickyToolbarItem[];
  readonly hidden: ReadonlySet<StickyToolbarItem>;
}

/** Those whose features are there. The others keep their places. */
const usableItems = ['addTodo', 'addIdea', 'appearance', 'media', 'sections', 'file'] as const;
export type UsableToolbarItem = (typeof usableItems)[number];

function isUsable(item: StickyToolbarItem): item is UsableToolbarItem {
  return usableItems.some((usable) => usable === item);
}

export const StickyToolbarSettings = {
  /** Other versions know other tools: unknown names go, missing tools come last, and never are all hidden. */
  parse(order: readonly string[] | null, hidden: readonly string[] | null): StickyToolbarSettings {
    const named = new Set([...knownItems(order), ...items]);
    const hiddenItems = new Set(knownItems(hidden));
    return { order: [...named], hidden: hiddenItems.size === items.length ? new Set() : hiddenItems };
  },

  usableItems: ({ order }: StickyToolbarSettings) => order.filter(isUsable),

  visibleItems(settings: StickyToolbarSettings): readonly UsableToolbarItem[] {
    return StickyToolbarSettings.usableItems(settings).filter((item) => !settings.hidden.has(item));
  },

  /** Null when the last tool would go. */
  toggled(settings: StickyToolbarSettings, item: UsableToolbarItem, isShown: boolean): StickyToolbarSettings | null {
    const visible = StickyToolbarSettings.visibleItems(settings);
    if (!isShown && visible.length <= 1 && visible.includes(item)) return null;
    const hidden = new Set(settings.hidden);
    if (isShown) hidden.delete(item);
    else hidden.add(item);
    return { ...settings, hidden };
  },

  /** Moves one usable tool to another place among them. */
  reordered(settings: StickyToolbarSettings, from: number, to: number): StickyToolbarSettings {
    const shown = [...StickyToolbarSettings.usableItems(settings)];
    shown.splice(to, 0, ...shown.splice(from, 1));
    return { ...settings, order: settings.order.map((item) => (isUsable(item) ? (shown.shift() ?? item) : item)) };
  },
};

function knownItems(names: readonly string[] | null): readonly StickyToolbarItem[] {
  return (names ?? []).map((name) => items.find((item) => item === name.trim())).filter((item) => item !== undefined);
}
