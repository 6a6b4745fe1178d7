import './showShortcutSlotsSheet.css';
import none from 'icon:ic:outline-block';
import { allTexts } from '#l10n/later';
import { GroupedChoiceRow, SettingsSection, Sheet } from '#ui_kit';
import type { StickyNoteState } from '../state/StickyNoteState';
import { StickyTopShortcutSlots } from '../state/StickyTopShortcutSlots';
import { shortcutLooks } from './shortcutLooks';

/** Where the user chooses what stands beside the menu of a note. */
export async function showShortcutSlotsSheet(note: StickyNoteState): Promise<void> {
  await note.services.navigator.push((page) => {
    return <ShortcutSlotsSheet note={note} onClose={() => page.close()} />;
  }, 'sheet');
}

function ShortcutSlotsSheet({ note, onClose }: { readonly note: StickyNoteState; readonly onClose: () => void }) {
  const t = allTexts.value;
  const { noteSettings } = note.services;
  const slots = noteSettings.topShortcuts;
  const choices = [...shortcutLooks(), { value: null, label: t.none, icon: none }];
  return (
    <Sheet title={t.toolbarTopShortcutsTitle} onClose={onClose}>
      <div class="shortcut-slots">
        <p class="text-body text-secondary">{t.toolbarTopShortcutsHint}</p>
        {([0, 1] as const).map((index) => {
          const title = index === 0 ? t.toolbarShortcutOne : t.toolbarShortcutTwo;
          return (
            <SettingsSection key={index} title={title}>
              <GroupedChoiceRow
                label={title}
                choices={choices}
                selected={choices.find(({ value }) => value === slots[index])?.value ?? null}
                onSelect={(item) => noteSettings.saveTopShortcuts(StickyTopShortcutSlots.withItem(slots, index, item))}
              />
            </SettingsSection>
          );
        })}
      </div>
    </Sheet>
  );
}
