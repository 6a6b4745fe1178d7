import './CardPreviewItemList.css';
import done from 'icon:ic:baseline-check-circle';
import idea from 'icon:ic:outline-lightbulb';
import attached from 'icon:ic:round-attach-file';
import type { CardMessage } from '#features/cards/core';
import { Icon, MarkedMatches } from '#ui_kit';
import { type PreviewLimits, planPreviewLines } from './planPreviewLines';
import { previewText } from './previewText';

interface CardPreviewItemListProps {
  readonly items: readonly CardMessage[];
  readonly limits: PreviewLimits;
  /** The room for text in letters of usual width. */
  readonly lineLength: number;
  /** Its finds stand out. */
  readonly query: string;
}

/** The first items of a note, as many as fit into its lines. */
export function CardPreviewItemList({ items, limits, lineLength, query }: CardPreviewItemListProps) {
  return (
    <span class="card-preview-items">
      {planPreviewLines(items, limits, lineLength).map(({ item, lines }) => (
        <span key={item.id} dir="auto" class="card-preview-item" data-completed={item.isCompleted}>
          <Mark item={item} />
          <span class="card-preview-text" data-lines={String(lines)}>
            <MarkedMatches text={previewText(item.content).replace(/\n\s+/g, '\n')} query={query} />
          </span>
        </span>
      ))}
    </span>
  );
}

function Mark({ item }: { readonly item: CardMessage }) {
  if (item.type === 'idea') return <Icon icon={idea} size={16} />;
  if (item.type === 'media') return <Icon icon={attached} size={16} />;
  return item.isCompleted ? <Icon icon={done} size={16} /> : <span class="card-preview-ring" />;
}
