import './AttachmentEntrySettings.css';
import { useSignal } from '@preact/signals';
import { allTexts } from '#l10n/later';
import { GroupedCard, GroupedChoiceRow, SettingsNote, SettingsSection, Slider } from '#ui_kit';
import { type AttachmentEntryPosition, NoteSettingsStore } from '../state/NoteSettingsStore';

/** Where the attachments of notes are found, and what they look like there. */
export function AttachmentEntrySettings({ settings }: { readonly settings: NoteSettingsStore }) {
  const t = allTexts.value;
  const entry = settings.attachmentEntry;
  if (entry === 'shortcut') {
    return (
      <SettingsSection title={t.attachmentEntry}>
        <SettingsNote text={t.attachmentEntryInTopShortcuts} />
      </SettingsSection>
    );
  }
  return (
    <>
      <SettingsSection title={t.attachmentEntry}>
        <GroupedChoiceRow<AttachmentEntryPosition>
          label={t.attachmentEntry}
          choices={[
            { value: 'top', label: t.attachmentEntryTop },
            { value: 'floating', label: t.addButtonFloating },
            { value: 'hidden', label: t.attachmentEntryHidden },
          ]}
          selected={entry}
          onSelect={(position) => settings.saveAttachmentEntryPosition(position)}
        />
        {entry === 'floating' && <FloatingEntrySize settings={settings} />}
      </SettingsSection>
      {entry === 'top' && (
        <SettingsSection title={t.toolbarDefaultAttachmentPreview}>
          <GroupedChoiceRow<'expanded' | 'collapsed'>
            label={t.toolbarDefaultAttachmentPreview}
            choices={[
              { value: 'expanded', label: t.attachmentPreviewExpanded },
              { value: 'collapsed', label: t.attachmentPreviewCollapsed },
            ]}
            selected={settings.attachmentPreviewDefaultCollapsed ? 'collapsed' : 'expanded'}
            onSelect={(look) => settings.saveAttachmentPreviewDefaultCollapsed(look === 'collapsed')}
          />
        </SettingsSection>
      )}
    </>
  );
}

function FloatingEntrySize({ settings }: { readonly settings: NoteSettingsStore }) {
  const diameter = useSignal(settings.floatingEntryDiameter);
  const { least, most } = NoteSettingsStore.floatingEntryDiameters;
  return (
    <GroupedCard>
      <div class="floating-entry-size">
        <Slider
          label={allTexts.value.attachmentButtonSizeTitle}
          min={least}
          max={most}
          step={1}
          value={diameter.value}
          valueText={`${Math.round(diameter.value)} px`}
          onInput={(value) => {
            diameter.value = value;
          }}
          onCommit={(value) => settings.saveFloatingEntryDiameter(value)}
        />
      </div>
    </GroupedCard>
  );
}
