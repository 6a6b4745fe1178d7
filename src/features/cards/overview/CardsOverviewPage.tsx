import './CardsOverviewPage.css';
import add from 'icon:ic:round-add';
import { useSignal } from '@preact/signals';
import { useEffect } from 'preact/hooks';
import type { CardsChangeNotifier, CardsRepository, CardThread } from '#features/cards/core';
import { texts } from '#l10n';
import { IconButton, Pressable } from '#ui_kit';

interface CardsOverviewPageProps {
  readonly cards: CardsRepository;
  readonly changes: CardsChangeNotifier;
  readonly openNote: (thread: CardThread) => void;
}

export function CardsOverviewPage({ cards, changes, openNote }: CardsOverviewPageProps) {
  const threads = useSignal<readonly CardThread[]>([]);
  useEffect(() => {
    const load = async () => {
      threads.value = (await cards.loadThreads()).filter((thread) => !thread.deletedAt && !thread.isArchived);
    };
    void load();
    return changes.listen(load);
  }, [cards, changes, threads]);
  const addNote = async () => openNote(await cards.createThread({}));
  return (
    <main class="cards-overview-page">
      <header>
        <h1 class="text-headline-large">{texts.value.notes}</h1>
        <IconButton icon={add} label={texts.value.newNote} look="filled" onPress={addNote} />
      </header>
      <ul>
        {threads.value.map((thread) => (
          <li key={thread.id}>
            <Pressable class="cards-overview-card" onPress={() => openNote(thread)}>
              <strong class="text-title-medium">{thread.title || texts.value.untitled}</strong>
              <span class="text-body text-secondary">{thread.preview}</span>
            </Pressable>
          </li>
        ))}
      </ul>
    </main>
  );
}
