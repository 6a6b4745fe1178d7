const items = ['addTodo', 'addIdea', 'appearance', 'media', 'camera', 'sections', 'file'] as const;

/** A tool of the bar below a note. Undo and redo have their fixed place beside them. */
export type StickyToolbarItem = (typeof items)[number];

/** Which tools the bar shows, and in which order. */
export interface StickyToolbarSettings {
  readonly order: readonly StickyToolbarItem[];
  readonly hidden: ReadonlySet<StickyToolbarItem>;
}

export const StickyToolbarSettings = {
  /** Other versions know other tools: unknown names go, missing tools come last, and never are all hidden. */
  parse(order: readonly string[] | null, hidden: readonly string[] | null): StickyToolbarSettings {
    const named = new Set([...knownItems(order), ...items]);
    const hiddenItems = new Set(knownItems(hidden));
    return { order: [...named], hidden: hiddenItems.size === items.length ? new Set() : hiddenItems };
  },

  visibleItems({ order, hidden }: StickyToolbarSettings): readonly StickyToolbarItem[] {
    return order.filter((item) => !hidden.has(item));
  },

  /** Null when the last tool would go. */
  toggled(settings: StickyToolbarSettings, item: StickyToolbarItem, isShown: boolean): StickyToolbarSettings | null {
    const visible = StickyToolbarSettings.visibleItems(settings);
    if (!isShown && visible.length <= 1 && visible.includes(item)) return null;
    const hidden = new Set(settings.hidden);
    if (isShown) hidden.delete(item);
    else hidden.add(item);
    return { ...settings, hidden };
  },

  reordered(settings: StickyToolbarSettings, from: number, to: number): StickyToolbarSettings {
    const order = [...settings.order];
    order.splice(to, 0, ...order.splice(from, 1));
    return { ...settings, order };
  },
};

function knownItems(names: readonly string[] | null): readonly StickyToolbarItem[] {
  return (names ?? []).map((name) => items.find((item) => item === name.trim())).filter((item) => item !== undefined);
}
