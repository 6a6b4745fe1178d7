import { allTexts } from '#l10n/later';
import { hapticTapIfEnabled } from '#ui_kit';
import { emojiIconKey } from './cardIconKeys';
import type { EmojiCategory } from './loadEmoji';
import { NoMatchingIcons } from './NoMatchingIcons';

interface EmojiGridProps {
  readonly emoji: EmojiCategory;
  readonly selected: string;
  readonly onSelect: (iconKey: string) => void;
}

const chunkSize = 64;

/** Hundreds of emoji; the browser draws only the blocks of them that are near the screen. */
export function EmojiGrid({ emoji, selected, onSelect }: EmojiGridProps) {
  if (emoji.length === 0) return <NoMatchingIcons />;
  const chunks = Array.from({ length: Math.ceil(emoji.length / chunkSize) }, (_, index) => {
    return emoji.slice(index * chunkSize, (index + 1) * chunkSize);
  });
  return (
    <div role="radiogroup" aria-label={allTexts.value.emojiCategorySmileysPeople}>
      {chunks.map((chunk) => (
        <div key={chunk[0]?.[0]} class="emoji-grid">
          {chunk.map(([character, name]) => (
            // biome-ignore lint/a11y/useSemanticElements: A radio button shows no emoji.
            <button
              key={character}
              type="button"
              role="radio"
              class="emoji-option"
              aria-checked={emojiIconKey(character) === selected}
              aria-label={name}
              onClick={() => {
                hapticTapIfEnabled();
                onSelect(emojiIconKey(character));
              }}
            >
              {character}
            </button>
          ))}
        </div>
      ))}
    </div>
  );
}
