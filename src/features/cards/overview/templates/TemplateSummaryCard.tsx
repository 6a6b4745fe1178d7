import '../tiles/notePaper.css';
import './TemplateSummaryCard.css';
import todo from 'icon:ic:baseline-radio-button-unchecked';
import icon from 'icon:ic:outline-fact-check';
import group from 'icon:ic:outline-label';
import { cardGroundStyle, cardPaletteColor, StickyBackgroundLayer } from '#features/cards/appearance';
import type { CardTemplate } from '#features/cards/core';
import { texts } from '#l10n';
import type { FileStore } from '#platform';
import { Icon, Pressable } from '#ui_kit';
import { templatePreviewLines } from './templatePreviewLines';

interface TemplateSummaryCardProps {
  readonly template: CardTemplate;
  readonly files: FileStore;
  readonly onPress: () => void;
}

/** A template as the note that it makes, in small. */
export function TemplateSummaryCard({ template, files, onPress }: TemplateSummaryCardProps) {
  const { id, name, items, groups, colorValue } = template;
  const t = texts.value;
  const { lines, remaining } = templatePreviewLines(template);
  const counts = [items.length > 0 && t.itemsCount(items.length), groups.length > 0 && t.groupsCount(groups.length)];
  const ground = cardGroundStyle({ colorValue: colorValue ?? 0, chatSettings: template });
  const hasPicture = template.stickyBackgroundIllustrationKey || template.stickyBackgroundImagePath;
  const isPlain = !colorValue && !hasPicture; // The sheet has the colour of plain notes.
  return (
    <Pressable
      class="note-paper template-card"
      feedback="none"
      style={isPlain ? { background: 'var(--color-surface-raised)' } : ground}
      onPress={onPress}
    >
      <StickyBackgroundLayer settings={template} variant="card" files={files} />
      <span class="template-card-body">
        <span class="template-card-name" style={{ '--accent': accentColor(id, colorValue) }}>
          <Icon icon={icon} size={14} />
          <span dir="auto">{name}</span>
        </span>
        <span class="template-card-summary">{counts.filter(Boolean).join(' · ') || t.emptyTemplate}</span>
        <span class="template-card-lines">
          {lines.map(({ text, isGroup }, position) => (
            <span key={position} class="template-card-line" data-group={isGroup}>
              <Icon icon={isGroup ? group : todo} size={12} isMirrored={isGroup} />
              <span dir="auto">{text}</span>
            </span>
          ))}
        </span>
        {remaining > 0 && (
          <bdi class="template-card-summary" dir="ltr">
            +{remaining}
          </bdi>
        )}
      </span>
    </Pressable>
  );
}

const accents = ['var(--color-primary-text)', 'var(--color-secondary)', 'var(--color-tertiary-text)'];

/** A template without a colour keeps the accent that its id gives it. */
function accentColor(id: string, colorValue: number | null): string | undefined {
  if (colorValue) return cardPaletteColor(colorValue);
  const sum = [...id].reduce((total, letter) => total + letter.charCodeAt(0), 0);
  return accents[sum % accents.length];
}
