import './ArrivingProgress.css';
import { allTexts } from '#l10n/later';
import { ProgressBar } from '#ui_kit';
import { arrivingProgress } from './arrivingItems';

const fewFiles = 4;

/** Tells how far the files have come that a card is taking in. A few are there before anyone could read it. */
export function ArrivingProgress({ threadId }: { readonly threadId: string }) {
  const { done, total } = arrivingProgress(threadId);
  if (total < fewFiles || done === total) return null;
  const text = allTexts.value.attachmentsAdding(Math.min(done + 1, total), total);
  return (
    <div class="arriving-progress">
      <div>
        <span aria-hidden="true">{text}</span>
        <ProgressBar label={text} value={done} max={total} />
      </div>
    </div>
  );
}
