import './RatingDialog.css';
import star from 'icon:ic:round-star';
import emptyStar from 'icon:ic:round-star-outline';
import { useSignal } from '@preact/signals';
import { allTexts } from '#l10n/later';
import { Button, CardActionSheetFrame, hapticSelectionIfEnabled, Icon, type OpenPage, Pressable } from '#ui_kit';

const stars = [1, 2, 3, 4, 5];
/** The chosen stars are seen before the dialog goes. */
const seenMillis = 140;

export function RatingDialog({ page }: { readonly page: OpenPage<number> }) {
  const t = allTexts.value;
  const rating = useSignal(0);
  const choose = (count: number) => {
    hapticSelectionIfEnabled();
    rating.value = count;
    setTimeout(() => page.close(count), seenMillis);
  };
  const actions = [<Button key="later" look="plain" label={t.feedbackNotNow} onPress={() => page.close()} />];
  return (
    <CardActionSheetFrame title={t.ratingPromptTitle} message={t.ratingPromptBody} actions={actions}>
      <div class="rating-dialog-stars">
        {stars.map((count) => (
          <Pressable
            key={count}
            aria-label={`${count} / ${stars.length}`}
            aria-pressed={rating.value >= count}
            onPress={() => choose(count)}
          >
            <Icon icon={rating.value >= count ? star : emptyStar} size={36} />
          </Pressable>
        ))}
      </div>
    </CardActionSheetFrame>
  );
}
