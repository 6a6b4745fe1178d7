import { allTexts } from '#l10n/later';
import { hasWords, plainLetters } from '#platform';
import { Icon, Pressable } from '#ui_kit';
import { cardIconCatalogue } from './cardIconCatalogue';
import { NoMatchingIcons } from './NoMatchingIcons';

interface CardIconGridProps {
  /** What is searched for. */
  readonly words: readonly string[];
  readonly selected: string;
  readonly onSelect: (iconKey: string) => void;
}

export function CardIconGrid({ words, selected, onSelect }: CardIconGridProps) {
  const options = cardIconCatalogue.filter(([key, , label]) => {
    return hasWords(plainLetters(`${key} ${allTexts.value[label]}`), words);
  });
  if (options.length === 0) return <NoMatchingIcons />;
  return (
    <div class="card-icon-grid" role="radiogroup" aria-label={allTexts.value.iconPickerIconsTab}>
      {options.map(([key, icon, label, direction]) => (
        <Pressable
          key={key}
          role="radio"
          class="card-icon-option"
          aria-checked={key === selected}
          onPress={() => onSelect(key)}
        >
          <Icon icon={icon} size={24} isMirrored={direction === 'mirrored'} />
          <span class="card-icon-label">{String(allTexts.value[label])}</span>
        </Pressable>
      ))}
    </div>
  );
}
