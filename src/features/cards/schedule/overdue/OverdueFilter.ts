import { computed, type ReadonlySignal, signal } from '@preact/signals';
import { type CardMessagePriority, prioritiesFromHighest } from '#features/cards/core';
import type { OverdueTodo } from '#features/cards/reminders/store';
import { hasWords, plainLetters, searchWords } from '#platform';

interface CardChoice {
  readonly id: string;
  readonly title: string;
  readonly count: number;
}

/** Which overdue todos the user wants to see, and how many each choice has. */
export class OverdueFilter {
  readonly query = signal('');
  readonly priority = signal<CardMessagePriority | null>(null);
  private readonly chosenCardId = signal<string | null>(null);

  /** The cards with overdue todos, whatever else is chosen. */
  readonly cards = computed(() => {
    const cards = new Map<string, CardChoice>();
    for (const { reminder } of this.todos.value) {
      const { cardId: id, cardTitle: title } = reminder;
      cards.set(id, { id, title, count: (cards.get(id)?.count ?? 0) + 1 });
    }
    return [...cards.values()];
  });

  /** A card without overdue todos is chosen no longer. */
  readonly cardId = computed(() => this.cards.value.find(({ id }) => id === this.chosenCardId.value)?.id ?? null);

  readonly priorities = computed(() =>
    prioritiesFromHighest.map((priority) => ({ priority, count: this.ofPriority(priority).length })),
  );

  readonly shown = computed(() => this.ofPriority(this.priority.value));

  private readonly found = computed(() => {
    const words = searchWords(this.query.value);
    const cardId = this.cardId.value;
    const ofCard = this.todos.value.filter(({ reminder }) => cardId === null || reminder.cardId === cardId);
    if (words.length === 0) return ofCard;
    const letters = this.letters.value;
    return ofCard.filter((todo) => hasWords(letters.get(todo) ?? '', words));
  });

  /** What a search compares, made once for all letters that the user types. */
  private readonly letters = computed(
    () => new Map(this.todos.value.map((todo) => [todo, plainLetters(this.textsOf(todo).join('\n'))])),
  );

  constructor(
    private readonly todos: ReadonlySignal<readonly OverdueTodo[]>,
    /** All that the user reads of a todo. */
    private readonly textsOf: (todo: OverdueTodo) => readonly string[],
  ) {}

  /** Null shows those of all cards. */
  chooseCard(id: string | null): void {
    this.chosenCardId.value = id;
  }

  private ofPriority(wanted: CardMessagePriority | null): readonly OverdueTodo[] {
    return this.found.value.filter(({ reminder }) => wanted === null || reminder.item?.priority === wanted);
  }
}
