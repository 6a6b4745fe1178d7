/** The texts of the first notes that a new user finds: a fixed set in two languages. */
export const englishStarterTexts = {
  todoTipAddBelow: '2. Tap the blank area below to add a new todo.',
  todoTipConvert: '3. Tap ⋮⋮ on the right to convert to idea, quote or move.',
  todoTipLongPress: '4. Long-press todo text for quick copy, quote and more.',
  todoTipReminder: '5. Tap the alarm icon on the right to schedule a reminder.',
  todoTipAutoSave: '6. Edits save automatically when you leave the note.',
  overviewTipMenu: '2. Top-right ···: archive, search, trash and templates.',
  overviewTipLayouts: '3. Use the top ▦ view icon to switch masonry, card and list views.',
  attachmentsTitle: 'Quotes & attachments',
  attachmentSampleNames: ['Desk snap', 'Inspiration image', 'Travel files', 'Map and ticket'],
  attachmentsTipAdd: 'Tap the media icon in the note bottom bar to add photos or videos.',
  attachmentsTipLongPress: 'Long-press an image to save, share or quote it from the menu.',
  attachmentsTipSwipe: 'Swipe through multiple attachments and collapse the top preview.',
  attachmentsTipOpen: 'Open an attachment for the preview page; more attachment types are coming.',
  backgroundsTitle: 'Colors & backgrounds',
  backgroundsTipPalette: 'Tap the note bottom palette to try solid colors, illustrations or a custom background.',
  backgroundsTipIntensity: 'Lower illustration and image intensity when text needs to stay clear.',
  backgroundsTipTemplate: 'After tuning the look, use the top-right ··· menu to save it as a template.',
  whatsNewTitle: 'Corvelin 2.0 at a glance',
  whatsNewFonts: 'Font settings now include bundled fonts and local font import.',
  whatsNewLayouts: 'The notes overview adds masonry, card, and list layouts.',
  whatsNewAttachments: 'Notes add photo and video attachments with sync, backup restore, and media preview.',
  whatsNewBackgrounds:
    'Notes add illustration backgrounds, custom background images, and background intensity; chat pages add built-in background illustrations.',
  whatsNewSchedule: 'Schedule adds overdue todos with filters, snooze, ignore once, and app badge sync.',
  whatsNewGroups: 'Group management adds custom ungrouped names, group deletion, and moving completed todos.',
  whatsNewSearch: 'Search adds chat search, date lookup, and navigation to quoted messages.',
  whatsNewReminders:
    'Reminders and calendar add all-day events without alerts, with updated all-day handling on iOS and Android.',
  whatsNewWidgets:
    'Widgets add rebuilt note todo and priority quadrant layouts, with direct jumps to the matching todo.',
  whatsNewSync:
    'Sync and backup add attachment retry, sync-stage feedback, and attachment restore from backup bundles.',
  whatsNewPolish: 'Pages, texts and the app icon have a fresh, calmer look.',
};

export type StarterGuideTexts = typeof englishStarterTexts;
