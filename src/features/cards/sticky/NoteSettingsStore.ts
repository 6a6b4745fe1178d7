import { CardMessagePriority, cardPreferenceKey, newStickyDefaults, prioritiesFromHighest } from '#features/cards/core';
import type { Preferences } from '#platform';
import type { FloatingOffset } from '#ui_kit';
import { StickyToolbarSettings } from './StickyToolbarSettings';
import { StickyTopShortcutSlots } from './StickyTopShortcutSlots';
import { type TodoPriorityLabels, todoPriorityLabels } from './todoPriorityLabels';

/** What Enter does while an item is edited. */
export type EditorEnterBehavior = 'newline' | 'nextItem';
/** What a tap on the empty part of a note creates. */
export type BlankTapBehavior = 'idea' | 'none' | 'todo';
/** Where the attachments of a note are found. */
export type AttachmentEntryPosition = 'top' | 'floating' | 'hidden';

const prefix = 'cards_note_';
const keys = {
  enterBehavior: `${prefix}editor_enter_behavior_v1`,
  blankTap: `${prefix}blank_tap_default_type_v1`,
  showCompleted: `${prefix}show_completed_in_note_v1`,
  iconsInOverview: `${prefix}show_sticky_icons_in_overview_v1`,
  entryPosition: `${prefix}attachment_entry_position_v1`,
  entryDiameter: `${prefix}attachment_entry_floating_diameter_v1`,
  entryDx: `${prefix}attachment_entry_floating_dx_v1`,
  entryDy: `${prefix}attachment_entry_floating_dy_v1`,
  keyboardHeight: `${prefix}android_keyboard_inset_v1`,
  topShortcuts: `${prefix}top_shortcut_slots_v1`,
  toolbarOrder: `${prefix}sticky_toolbar_order_v1`,
  toolbarHidden: `${prefix}sticky_toolbar_hidden_v1`,
  previewCollapsed: `${prefix}attachment_preview_default_collapsed_v1`,
  previewCollapsedOf: (cardId: string) => cardPreferenceKey('attachmentPreviewCollapsed', cardId),
  priorityCollapsedOf: (cardId: string) => cardPreferenceKey('todoPriorityCollapsed', cardId),
  completedCollapsedOf: (cardId: string) => cardPreferenceKey('completedSectionCollapsed', cardId),
  selectedGroupOf: (cardId: string) => cardPreferenceKey('todoSelectedGroup', cardId),
};

/** How notes behave, and what the app remembers of one note. What reads a setting here is shown anew when it changes. */
export class NoteSettingsStore {
  static readonly floatingEntryDiameters = { least: 36, most: 60 };

  constructor(private readonly preferences: Preferences) {}

  get editorEnterBehavior(): EditorEnterBehavior {
    return this.preferences.getText(keys.enterBehavior) === 'newline' ? 'newline' : 'nextItem';
  }

  saveEditorEnterBehavior(behavior: EditorEnterBehavior): void {
    this.preferences.setText(keys.enterBehavior, behavior);
  }

  /** Once, when the app starts: whoever has notes from before this setting keeps the Enter key that they know. */
  decideEditorEnterBehavior(hasCards: boolean): void {
    if (this.preferences.getText(keys.enterBehavior) === null)
      this.saveEditorEnterBehavior(hasCards ? 'newline' : 'nextItem');
  }

  get blankTapDefaultType(): BlankTapBehavior {
    const text = this.preferences.getText(keys.blankTap);
    return text === 'idea' || text === 'none' ? text : 'todo';
  }

  saveBlankTapDefaultType(behavior: BlankTapBehavior): void {
    this.preferences.setText(keys.blankTap, behavior);
  }

  get showCompletedInNote(): boolean {
    return this.preferences.getBoolean(keys.showCompleted) ?? true;
  }

  saveShowCompletedInNote(isShown: boolean): void {
    this.preferences.setBoolean(keys.showCompleted, isShown);
  }

  get showStickyIconsInOverview(): boolean {
    return this.preferences.getBoolean(keys.iconsInOverview) ?? false;
  }

  saveShowStickyIconsInOverview(isShown: boolean): void {
    this.preferences.setBoolean(keys.iconsInOverview, isShown);
  }

  /** Whoever has the attachments at hand beside the menu needs no other way to them. */
  get attachmentEntry(): AttachmentEntryPosition | 'shortcut' {
    if (this.topShortcuts.includes('attachments')) return 'shortcut';
    const text = this.preferences.getText(keys.entryPosition)?.trim();
    return text === 'floating' || text === 'hidden' ? text : 'top';
  }

  saveAttachmentEntryPosition(position: AttachmentEntryPosition): void {
    this.preferences.setText(keys.entryPosition, position);
  }

  /** In pixels. */
  get floatingEntryDiameter(): number {
    const { least } = NoteSettingsStore.floatingEntryDiameters;
    return clampDiameter(this.preferences.getDouble(keys.entryDiameter) ?? least);
  }

  saveFloatingEntryDiameter(diameter: number): void {
    this.preferences.setDouble(keys.entryDiameter, clampDiameter(diameter));
  }

  /** In parts of the free width and height. */
  get floatingEntryOffset(): FloatingOffset {
    const [dx, dy] = [keys.entryDx, keys.entryDy].map((key) => clamp(this.preferences.getDouble(key) ?? 1, 0, 1));
    return { dx: dx ?? 1, dy: dy ?? 1 };
  }

  saveFloatingEntryOffset({ dx, dy }: FloatingOffset): void {
    this.preferences.setDouble(keys.entryDx, clamp(dx, 0, 1));
    this.preferences.setDouble(keys.entryDy, clamp(dy, 0, 1));
  }

  get attachmentPreviewDefaultCollapsed(): boolean {
    return this.preferences.getBoolean(keys.previewCollapsed) ?? false;
  }

  saveAttachmentPreviewDefaultCollapsed(isCollapsed: boolean): void {
    this.preferences.setBoolean(keys.previewCollapsed, isCollapsed);
  }

  /** Of the on-screen keyboard as it last was, in pixels; 0 while unknown. */
  get keyboardHeight(): number {
    const height = this.preferences.getDouble(keys.keyboardHeight) ?? 0;
    return height >= 1 ? height : 0;
  }

  saveKeyboardHeight(height: number): void {
    if (height !== this.keyboardHeight) this.preferences.setDouble(keys.keyboardHeight, height);
  }

  attachmentPreviewCollapsed(cardId: string): boolean {
    return this.preferences.getBoolean(keys.previewCollapsedOf(cardId)) ?? this.attachmentPreviewDefaultCollapsed;
  }

  saveAttachmentPreviewCollapsed(cardId: string, isCollapsed: boolean): void {
    this.preferences.setBoolean(keys.previewCollapsedOf(cardId), isCollapsed);
  }

  get toolbar(): StickyToolbarSettings {
    const [order, hidden] = [keys.toolbarOrder, keys.toolbarHidden].map((key) => this.preferences.getTextList(key));
    return StickyToolbarSettings.parse(order ?? null, hidden ?? null);
  }

  saveToolbar({ order, hidden }: StickyToolbarSettings): void {
    this.preferences.setTextList(keys.toolbarOrder, order);
    this.preferences.setTextList(keys.toolbarHidden, [...hidden]);
  }

  get topShortcuts(): StickyTopShortcutSlots {
    return StickyTopShortcutSlots.parse(this.preferences.getTextList(keys.topShortcuts));
  }

  saveTopShortcuts(slots: StickyTopShortcutSlots): void {
    this.preferences.setTextList(keys.topShortcuts, StickyTopShortcutSlots.toNames(slots));
  }

  completedSectionCollapsed(cardId: string): boolean {
    return this.preferences.getBoolean(keys.completedCollapsedOf(cardId)) ?? false;
  }

  saveCompletedSectionCollapsed(cardId: string, isCollapsed: boolean): void {
    if (isCollapsed) this.preferences.setBoolean(keys.completedCollapsedOf(cardId), true);
    else this.preferences.remove(keys.completedCollapsedOf(cardId));
  }

  todoPriorityCollapsed(cardId: string): ReadonlySet<CardMessagePriority> {
    const names = this.preferences.getTextList(keys.priorityCollapsedOf(cardId)) ?? [];
    return new Set(names.map((name) => CardMessagePriority.find(name.trim())).filter((priority) => priority !== null));
  }

  saveTodoPriorityCollapsed(cardId: string, collapsed: ReadonlySet<CardMessagePriority>): void {
    const names = prioritiesFromHighest.filter((priority) => collapsed.has(priority));
    if (names.length > 0) this.preferences.setTextList(keys.priorityCollapsedOf(cardId), names);
    else this.preferences.remove(keys.priorityCollapsedOf(cardId));
  }

  /** Back to how notes behave in a new app; what the app remembers of single notes stays. */
  reset(cardId: string): void {
    const { iconsInOverview, previewCollapsed, topShortcuts, toolbarOrder, toolbarHidden } = keys;
    for (const key of [previewCollapsed, keys.entryPosition, topShortcuts, toolbarOrder, toolbarHidden])
      this.preferences.remove(key);
    this.preferences.setBoolean(iconsInOverview, false);
    this.saveBlankTapDefaultType('todo');
    this.saveEditorEnterBehavior('nextItem');
    this.saveFloatingEntryDiameter(36);
    this.removeTodoPriorityLabels(cardId);
    newStickyDefaults.saveColorMode(this.preferences, 'random');
    newStickyDefaults.saveFixedColor(this.preferences, 1);
    newStickyDefaults.saveIconMode(this.preferences, 'auto');
  }

  /** The id of the group that the note shows; null for all. */
  selectedTodoGroup(cardId: string): string | null {
    return this.preferences.getText(keys.selectedGroupOf(cardId))?.trim() || null;
  }

  saveSelectedTodoGroup(cardId: string, groupId: string | null): void {
    const id = groupId?.trim();
    if (id) this.preferences.setText(keys.selectedGroupOf(cardId), id);
    else this.preferences.remove(keys.selectedGroupOf(cardId));
  }

  todoPriorityLabels(cardId: string): TodoPriorityLabels {
    return todoPriorityLabels.load(this.preferences, cardId);
  }

  saveTodoPriorityLabels(cardId: string, labels: TodoPriorityLabels): void {
    todoPriorityLabels.save(this.preferences, cardId, labels);
  }

  removeTodoPriorityLabels(cardId: string): void {
    todoPriorityLabels.reset(this.preferences, cardId);
  }
}

function clampDiameter(diameter: number): number {
  const { least, most } = NoteSettingsStore.floatingEntryDiameters;
  return clamp(diameter, least, most);
}

function clamp(value: number, least: number, most: number): number {
  return Math.min(Math.max(value, least), most);
}
