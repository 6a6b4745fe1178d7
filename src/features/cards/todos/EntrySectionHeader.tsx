import './EntrySectionHeader.css';
import add from 'icon:ic:round-add';
import chevron from 'icon:ic:round-expand-more';
import type { ComponentChild } from 'preact';
import { texts } from '#l10n';
import { Icon, IconButton, Pressable } from '#ui_kit';

interface EntrySectionHeaderProps {
  readonly label: string;
  readonly color: string;
  readonly count: number;
  readonly isCollapsed: boolean;
  /** Names the section for rows that are carried into it. */
  readonly dropName?: string;
  readonly onToggle: () => void;
  readonly onAdd?: (() => void) | undefined;
  /** Stands at the end of the line. */
  readonly end?: ComponentChild;
}

/** The line above a section of a note; a tap folds the section. */
export function EntrySectionHeader(props: EntrySectionHeaderProps) {
  const { label, color, count, isCollapsed, dropName, onToggle, onAdd, end } = props;
  const t = texts.value;
  return (
    <div class="entry-section-header" data-entry-header={dropName}>
      <h2>
        <Pressable
          class="entry-section-toggle"
          feedback="fill"
          aria-expanded={!isCollapsed}
          title={isCollapsed ? t.expandName(label) : t.collapseName(label)}
          onPress={onToggle}
        >
          <span class="entry-section-dot" style={{ background: color }} />
          <span class="entry-section-label">{label}</span> <span class="entry-section-count">{count}</span>
          <span class="entry-section-chevron">
            <Icon icon={chevron} size={18} />
          </span>
        </Pressable>
      </h2>
      {onAdd && <IconButton icon={add} iconSize={18} label={t.addTodoUnderName(label)} onPress={onAdd} />}
      {end}
    </div>
  );
}
