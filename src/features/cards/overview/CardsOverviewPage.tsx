import './CardsOverviewPage.css';
import add from 'icon:ic:round-add';
import { useEffect } from 'preact/hooks';
import { texts } from '#l10n';
import { IconButton, Pressable } from '#ui_kit';
import type { CardsOverviewState } from './CardsOverviewState';

export function CardsOverviewPage({ state }: { readonly state: CardsOverviewState }) {
  useEffect(() => void state.load(), [state]);
  const t = texts.value;
  return (
    <main class="cards-overview-page">
      <header>
        <h1 class="text-headline-large">{state.isChatsMode.value ? t.chat : t.notes}</h1>
        <IconButton icon={add} label={t.newNote} look="filled" onPress={() => void state.createAndOpenCard()} />
      </header>
      <ul>
        {state.visibleThreads.value.map((thread) => (
          <li key={thread.id}>
            <Pressable class="cards-overview-card" onPress={() => void state.openCard(thread)}>
              <strong class="text-title-medium">{thread.title || t.untitled}</strong>
              <span class="text-body text-secondary">{thread.preview}</span>
            </Pressable>
          </li>
        ))}
      </ul>
    </main>
  );
}
