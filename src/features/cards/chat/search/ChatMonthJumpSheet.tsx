import './ChatMonthJumpSheet.css';
import { formatDate } from '#l10n';
import { allTexts } from '#l10n/later';
import type { Time } from '#platform';
import { type Navigator, Pressable, Sheet } from '#ui_kit';

/** Asks for one of the months, which are given in ascending order; gives its place among them. */
export function pickChatMonth(
  navigator: Navigator,
  months: readonly Time[],
  currentIndex: number,
): Promise<number | undefined> {
  return navigator.push<number>((page) => {
    const entries = months.map((month, index) => ({ month, index, year: formatDate(month, 'y') }));
    const years = [...new Set(entries.map(({ year }) => year))].reverse();
    return (
      <Sheet label={allTexts.value.searchByDate} mostHeight="60%" onClose={() => page.close()}>
        {years.map((year) => (
          <section key={year} class="chat-month-year">
            <h2>{year}</h2>
            {entries
              .filter((entry) => entry.year === year)
              .map(({ month, index }) => (
                <Pressable
                  key={index}
                  class="chat-month-chip"
                  aria-label={formatDate(month, 'yMMMM')}
                  aria-current={index === currentIndex}
                  onPress={() => page.close(index)}
                >
                  {formatDate(month, 'MMM')}
                </Pressable>
              ))}
          </section>
        ))}
      </Sheet>
    );
  }, 'sheet');
}
