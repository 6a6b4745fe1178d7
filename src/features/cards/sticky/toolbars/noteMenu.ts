import alarmAdd from 'icon:ic:outline-alarm-add';
import alarmOn from 'icon:ic:outline-alarm-on';
import archive from 'icon:ic:outline-archive';
import folder from 'icon:ic:outline-folder';
import share from 'icon:ic:outline-ios-share';
import template from 'icon:ic:outline-library-add';
import gallery from 'icon:ic:outline-photo-library';
import pin from 'icon:ic:outline-push-pin';
import settings from 'icon:ic:outline-tune';
import unarchive from 'icon:ic:outline-unarchive';
import eye from 'icon:ic:outline-visibility';
import eyeOff from 'icon:ic:outline-visibility-off';
import trash from 'icon:ic:round-delete-outline';
import pinned from 'icon:ic:round-push-pin';
import search from 'icon:ic:round-search';
import { askArchiveWithReminder, editCardReminder, hasPendingReminder, shownReminder } from '#features/cards/reminders';
import { withOtherDevices } from '#features/cards/sync';
import { showTodoExportSheet, showTodoGroupManager } from '#features/cards/todos';
import { allTexts } from '#l10n/later';
import {
  askForText,
  confirmDestructiveAction,
  type IconShape,
  type MenuEntry,
  type OpenPage,
  showAnchoredPopupMenu,
  showFloatingSnackBar,
} from '#ui_kit';
import { openNoteGallery } from '../entries/openNoteAttachment';
import { showNoteSettings } from '../settings/showNoteSettings';
import type { StickyNoteState } from '../state/StickyNoteState';
import { saveNoteAsTemplate } from './saveNoteAsTemplate';

/** What can be done with the whole note. */
type NoteAction =
  | 'settings'
  | 'pin'
  | 'reminder'
  | 'search'
  | 'attachments'
  | 'toggleCompletedSection'
  | 'manageGroups'
  | 'saveTemplate'
  | 'share'
  | 'archive'
  | 'delete';

interface NoteActionEntry extends MenuEntry<NoteAction> {
  readonly icon: IconShape;
  /** For what is on or off. */
  readonly isOn?: boolean;
}

/** Those that the user chose to have at hand, in their places. */
export function topShortcuts(note: StickyNoteState): readonly NoteActionEntry[] {
  const chosen = note.services.noteSettings.topShortcuts;
  return chosen.flatMap((item) => noteActions(note).find(({ value }) => value === item) ?? []);
}

/** The menu has what is not at hand anyway. */
export async function showNoteMoreMenu(note: StickyNoteState, page: OpenPage<unknown>, button: Element): Promise<void> {
  note.finishEditing();
  const named = note.thread.value;
  const shortcuts = topShortcuts(note).map(({ value }) => value);
  const entries = noteActions(note).filter(({ value }) => !shortcuts.includes(value));
  const action = await showAnchoredPopupMenu(note.services.navigator, button, entries, 260);
  if (action) await runNoteAction(note, page, action, named);
}

function noteActions({ thread, view, services }: StickyNoteState): readonly NoteActionEntry[] {
  const t = allTexts.value;
  const { isPinned, isArchived } = thread.value;
  const isCompletedShown = view.isCompletedShown;
  const reminder = shownReminder(services, { card: thread.value, item: null });
  return [
    { value: 'settings', label: t.noteSettings, icon: settings },
    { value: 'pin', label: isPinned ? t.cardUnpin : t.cardPin, icon: isPinned ? pinned : pin, isOn: isPinned },
    {
      value: 'reminder',
      label: reminder ? t.reminderWithTime(reminder.when) : t.setReminder,
      icon: reminder?.isPending ? alarmOn : alarmAdd,
      isOn: reminder?.isPending ?? false,
    },
    { value: 'search', label: t.search, icon: search },
    {
      value: 'toggleCompletedSection',
      label: isCompletedShown ? t.hideCompletedTodos : t.showCompletedTasks,
      icon: isCompletedShown ? eyeOff : eye,
      isOn: isCompletedShown,
    },
    { value: 'manageGroups', label: t.manageGroups, icon: folder },
    ...(view.media.value.length > 0 ? [{ value: 'attachments', label: t.attachments, icon: gallery } as const] : []),
    { value: 'saveTemplate', label: t.saveAsTemplate, icon: template },
    { value: 'share', label: t.commonShare, icon: share },
    {
      value: 'archive',
      label: isArchived ? t.archiveUnarchive : t.cardArchive,
      icon: isArchived ? unarchive : archive,
      hasDividerBefore: true,
    },
    { value: 'delete', label: t.commonDelete, icon: trash, isDestructive: true },
  ];
}

export async function runNoteAction(
  note: StickyNoteState,
  page: OpenPage<unknown>,
  action: NoteAction,
  /** The note for which the action was named. Others may have pinned or archived it since. */
  { id, isPinned, isArchived } = note.thread.value,
): Promise<void> {
  const { cards, navigator } = note.services;
  note.finishEditing();
  switch (action) {
    case 'settings':
      return showNoteSettings(note);
    case 'pin':
      return note.run(() => cards.pinThreads([id], !isPinned));
    case 'reminder':
      return editCardReminder(note.services, note.thread.value);
    case 'search':
      return note.search.open();
    case 'attachments':
      return openNoteGallery(note);
    case 'toggleCompletedSection':
      return note.view.toggleCompletedShown();
    case 'manageGroups':
      return showTodoGroupManager(note.groups);
    case 'saveTemplate':
      return askAndSaveTemplate(note);
    case 'share':
      return showTodoExportSheet(note);
    case 'archive': {
      if (isArchived) {
        return note.run(async () => {
          await cards.restoreThreads([id], 'archive');
          showFloatingSnackBar(allTexts.value.unarchived, { duration: 1500 });
        });
      }
      const bringBackReminders = await askArchiveWithReminder(note.services, [remindingCard(note)]);
      if (!bringBackReminders) return;
      await note.changeThread({ isArchived: true });
      return page.close(bringBackReminders);
    }
    case 'delete': {
      const t = allTexts.value;
      const question = {
        title: t.noteDeleteConfirmTitle,
        message: withOtherDevices(
          hasPendingReminder(note.services, remindingCard(note))
            ? `${t.deletedNotesStayInTrash}\n${t.reminderCancelledWithNote}`
            : t.deletedNotesStayInTrash,
        ),
        confirmLabel: t.commonDelete,
      };
      if (!(await confirmDestructiveAction(navigator, question))) return;
      await note.run(async () => {
        await cards.trashThreads([id]);
        page.close();
      });
    }
  }
}

function remindingCard({ thread, items }: StickyNoteState) {
  return { card: thread.value, items: items.messages() };
}

async function askAndSaveTemplate(note: StickyNoteState): Promise<void> {
  const t = allTexts.value;
  const value = note.thread.value.title.trim() || t.checklistTemplate;
  const hasIdeas = note.items.messages().some(({ type, content }) => type === 'idea' && content.trim());
  const name = await askForText(note.services.navigator, {
    title: t.saveAsTemplate,
    ...(hasIdeas && { message: t.ideasBecomeTodos }),
    hint: t.templateName,
    value,
  });
  if (!name) return;
  await note.run(async () => {
    const isSaved = await saveNoteAsTemplate(note, name);
    showFloatingSnackBar(isSaved ? t.savedAsTemplate : t.nothingCanBeSaved);
  });
}
