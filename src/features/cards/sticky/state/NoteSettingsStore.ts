import { CardMessagePriority, cardPreferenceKey, newStickyDefaults, prioritiesFromHighest } from '#features/cards/core';
import { type Preferences, Setting } from '#platform';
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
  entryPosition: `${prefix}attachment_entry_position_v1`,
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

const diameters = { least: 36, most: 60 };
const settings = {
  enterBehavior: Setting.choice(keys.enterBehavior, 'nextItem', 'newline'),
  blankTap: Setting.choice(`${prefix}blank_tap_default_type_v1`, 'todo', 'idea', 'none'),
  showCompleted: Setting.flag(`${prefix}show_completed_in_note_v1`, true),
  iconsInOverview: Setting.flag(`${prefix}show_sticky_icons_in_overview_v1`, false),
  entryPosition: Setting.choice(keys.entryPosition, 'top', 'floating', 'hidden'),
  entryDiameter: Setting.measure(
    `${prefix}attachment_entry_floating_diameter_v1`,
    diameters.least,
    diameters.least,
    diameters.most,
  ),
  entryDx: Setting.measure(`${prefix}attachment_entry_floating_dx_v1`, 1, 0, 1),
  entryDy: Setting.measure(`${prefix}attachment_entry_floating_dy_v1`, 1, 0, 1),
  previewCollapsed: Setting.flag(keys.previewCollapsed, false),
};

/** How notes behave, and what the app remembers of one note. What reads a setting here is shown anew when it changes. */
export class NoteSettingsStore {
  static readonly floatingEntryDiameters = diameters;

  constructor(private readonly preferences: Preferences) {}

  get editorEnterBehavior(): EditorEnterBehavior {
    return settings.enterBehavior.read(this.preferences);
  }

  saveEditorEnterBehavior(behavior: EditorEnterBehavior): void {
    settings.enterBehavior.write(this.preferences, behavior);
  }

  /** Once, when the app starts: whoever has notes from before this setting keeps the Enter key that they know. */
  decideEditorEnterBehavior(hasCards: boolean): void {
    if (this.preferences.getText(keys.enterBehavior) === null)
      this.saveEditorEnterBehavior(hasCards ? 'newline' : 'nextItem');
  }

  get blankTapDefaultType(): BlankTapBehavior {
    return settings.blankTap.read(this.preferences);
  }

  saveBlankTapDefaultType(behavior: BlankTapBehavior): void {
    settings.blankTap.write(this.preferences, behavior);
  }

  get showCompletedInNote(): boolean {
    return settings.showCompleted.read(this.preferences);
  }

  saveShowCompletedInNote(isShown: boolean): void {
    settings.showCompleted.write(this.preferences, isShown);
  }

  get showStickyIconsInOverview(): boolean {
    return settings.iconsInOverview.read(this.preferences);
  }

  saveShowStickyIconsInOverview(isShown: boolean): void {
    settings.iconsInOverview.write(this.preferences, isShown);
  }

  /** Whoever has the attachments at hand beside the menu needs no other way to them. */
  get attachmentEntry(): AttachmentEntryPosition | 'shortcut' {
    if (this.topShortcuts.includes('attachments')) return 'shortcut';
    return settings.entryPosition.read(this.preferences);
  }

  saveAttachmentEntryPosition(position: AttachmentEntryPosition): void {
    settings.entryPosition.write(this.preferences, position);
  }

  /** In pixels. */
  get floatingEntryDiameter(): number {
    return settings.entryDiameter.read(this.preferences);
  }

  saveFloatingEntryDiameter(diameter: number): void {
    settings.entryDiameter.write(this.preferences, diameter);
  }

  /** In parts of the free width and height. */
  get floatingEntryOffset(): FloatingOffset {
    return { dx: settings.entryDx.read(this.preferences), dy: settings.entryDy.read(this.preferences) };
  }

  saveFloatingEntryOffset({ dx, dy }: FloatingOffset): void {
    settings.entryDx.write(this.preferences, dx);
    settings.entryDy.write(this.preferences, dy);
  }

  get attachmentPreviewDefaultCollapsed(): boolean {
    return settings.previewCollapsed.read(this.preferences);
  }

  saveAttachmentPreviewDefaultCollapsed(isCollapsed: boolean): void {
    settings.previewCollapsed.write(this.preferences, isCollapsed);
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
    const { previewCollapsed, topShortcuts, toolbarOrder, toolbarHidden } = keys;
    for (const key of [previewCollapsed, keys.entryPosition, topShortcuts, toolbarOrder, toolbarHidden])
      this.preferences.remove(key);
    this.saveShowStickyIconsInOverview(false);
    this.saveBlankTapDefaultType('todo');
    this.saveEditorEnterBehavior('nextItem');
    this.saveFloatingEntryDiameter(diameters.least);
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
