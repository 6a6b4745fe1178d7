import './showNoteSettings.css';
import { allTexts } from '#l10n/later';
import {
  Button,
  confirmDestructiveAction,
  GroupedCard,
  GroupedChoiceRow,
  SettingsNote,
  SettingsRow,
  SettingsSection,
  SettingsToggleRow,
  Sheet,
} from '#ui_kit';
import type { BlankTapBehavior, EditorEnterBehavior } from '../state/NoteSettingsStore';
import type { StickyNoteState } from '../state/StickyNoteState';
import { AttachmentEntrySettings } from './AttachmentEntrySettings';
import { PriorityLabelFields } from './PriorityLabelFields';
import { shortcutLooks } from './shortcutLooks';
import { showShortcutSlotsSheet } from './showShortcutSlotsSheet';
import { ToolbarItemsEditor } from './ToolbarItemsEditor';

/** How notes behave. All takes effect at once, on the note behind the sheet, too. */
export async function showNoteSettings(note: StickyNoteState): Promise<void> {
  await note.services.navigator.push((page) => {
    return <NoteSettingsSheet note={note} onClose={() => page.close()} />;
  }, 'sheet');
}

function NoteSettingsSheet({ note, onClose }: { readonly note: StickyNoteState; readonly onClose: () => void }) {
  const t = allTexts.value;
  const { noteSettings, navigator } = note.services;
  const { id, hideFromChatView } = note.thread.value;
  const shortcuts = noteSettings.topShortcuts.flatMap(
    (item) => shortcutLooks().find(({ value }) => value === item) ?? [],
  );
  const reset = async () => {
    const question = { title: t.reset, message: t.restorePriorityLabelsAndEditorDefaults, confirmLabel: t.reset };
    if (await confirmDestructiveAction(navigator, question)) noteSettings.reset(id);
  };
  return (
    <Sheet title={t.noteSettings} onClose={onClose}>
      <div class="note-settings">
        <GroupedCard>
          <SettingsToggleRow
            title={t.showInChats}
            isOn={!hideFromChatView}
            onChange={(isOn) => void note.changeThread({ hideFromChatView: !isOn })}
          />
        </GroupedCard>
        <SettingsNote text={t.everythingBelowForAllNotes} />
        <SettingsSection title={t.editorBlankTapAdds}>
          <GroupedChoiceRow<BlankTapBehavior>
            label={t.editorBlankTapAdds}
            choices={[
              { value: 'todo', label: t.cardKindTask },
              { value: 'idea', label: t.cardKindIdea },
              { value: 'none', label: t.none },
            ]}
            selected={noteSettings.blankTapDefaultType}
            onSelect={(behavior) => noteSettings.saveBlankTapDefaultType(behavior)}
          />
        </SettingsSection>
        <SettingsSection title={t.editorEnterKeyBehavior}>
          <GroupedChoiceRow<EditorEnterBehavior>
            label={t.editorEnterKeyBehavior}
            choices={[
              { value: 'nextItem', label: t.editorEnterNextItem },
              { value: 'newline', label: t.editorEnterNewLine },
            ]}
            selected={noteSettings.editorEnterBehavior}
            onSelect={(behavior) => noteSettings.saveEditorEnterBehavior(behavior)}
          />
        </SettingsSection>
        <AttachmentEntrySettings settings={noteSettings} />
        <SettingsSection title={t.toolbarTopShortcutsTitle} explanation={t.toolbarTopShortcutsNextToMoreHint}>
          <GroupedCard>
            <SettingsRow
              title={t.toolbarTopShortcutsTitle}
              value={shortcuts.map(({ label }) => label).join(' · ') || t.none}
              onPress={() => void showShortcutSlotsSheet(note)}
            />
          </GroupedCard>
        </SettingsSection>
        <SettingsSection title={t.toolbarBottomTitle} explanation={t.toolbarBottomHint}>
          <ToolbarItemsEditor settings={noteSettings} navigator={navigator} />
        </SettingsSection>
        <SettingsSection title={t.priorityLabels}>
          <PriorityLabelFields settings={noteSettings} cardId={id} />
        </SettingsSection>
        <Button look="tinted" label={t.reset} onPress={() => void reset()} />
      </div>
    </Sheet>
  );
}
