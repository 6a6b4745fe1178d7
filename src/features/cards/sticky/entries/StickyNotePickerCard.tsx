import './StickyNotePickerCard.css';
import done from 'icon:ic:baseline-check-circle';
import todo from 'icon:ic:baseline-radio-button-unchecked';
import idea from 'icon:ic:outline-emoji-objects';
import folder from 'icon:ic:outline-folder';
import { cardGroundStyle, StickyBackgroundLayer } from '#features/cards/appearance';
import type { CardMessage, CardThread } from '#features/cards/core';
import { texts } from '#l10n';
import type { FileStore } from '#platform';
import { Icon, Pressable } from '#ui_kit';
import { notePreview, type PreviewRow } from './notePreview';

interface StickyNotePickerCardProps {
  readonly thread: CardThread;
  readonly items: readonly CardMessage[];
  readonly files: FileStore;
  readonly onPress: () => void;
}

/** A note in small, to be recognised among others. */
export function StickyNotePickerCard({ thread, items, files, onPress }: StickyNotePickerCardProps) {
  const t = texts.value;
  const { chatSettings, title } = thread;
  const rows = notePreview(items, chatSettings);
  const count = items.filter(({ content }) => content.trim()).length;
  const rest = count - rows.filter((row) => 'item' in row).length;
  const groupCount = chatSettings.todoGroups.length;
  return (
    <Pressable class="note-picker-card" style={cardGroundStyle(thread)} onPress={onPress}>
      <StickyBackgroundLayer settings={chatSettings} variant="card" files={files} />
      <span class="note-picker-card-title" dir="auto">
        {title.trim() || t.untitledNote}
      </span>
      <span class="note-picker-card-count">
        {t.itemsCount(count)}
        {groupCount > 0 && ` · ${t.groupsCount(groupCount)}`}
      </span>
      {rows.map((row) => (
        <PreviewLine
          key={'item' in row ? row.item.id : row.group.id}
          row={row}
          ungroupedName={chatSettings.ungroupedName}
        />
      ))}
      {count === 0 && <span class="note-picker-card-empty">{t.emptyNote}</span>}
      {rest > 0 && (
        <bdi class="note-picker-card-count" dir="ltr">
          +{rest}
        </bdi>
      )}
    </Pressable>
  );
}

function PreviewLine({ row, ungroupedName }: { readonly row: PreviewRow; readonly ungroupedName: string | null }) {
  if ('group' in row) {
    return (
      <span class="note-picker-card-row" data-look="group">
        <Icon icon={folder} size={12} />
        <span dir="auto">{row.group.group?.name ?? ungroupedName ?? texts.value.ungrouped}</span>
      </span>
    );
  }
  const { type, content, isCompleted } = row.item;
  return (
    <span class="note-picker-card-row" data-look={isCompleted ? 'done' : 'open'}>
      <Icon icon={type === 'idea' ? idea : isCompleted ? done : todo} size={13} />
      <span dir="auto">{content.trim()}</span>
    </span>
  );
}
