import './ChatForwardTargetSheet.css';
import { useSignal } from '@preact/signals';
import { CardIconBadge } from '#features/cards/appearance';
import type { CardThread } from '#features/cards/core';
import { allTexts } from '#l10n/later';
import { hasWords, plainLetters, searchWords } from '#platform';
import { ItemSearchBar, type Navigator, type OpenPage, Pressable, Sheet } from '#ui_kit';

/** Asks into which card messages are copied. */
export function pickForwardTarget(
  navigator: Navigator,
  threads: readonly CardThread[],
): Promise<CardThread | undefined> {
  return navigator.push<CardThread>((page) => <ChatForwardTargetSheet threads={threads} page={page} />, 'sheet');
}

interface ChatForwardTargetSheetProps {
  readonly threads: readonly CardThread[];
  readonly page: OpenPage<CardThread>;
}

const fewThreads = 8;

function ChatForwardTargetSheet({ threads, page }: ChatForwardTargetSheetProps) {
  const query = useSignal('');
  const t = allTexts.value;
  const words = searchWords(query.value);
  const rows = threads.map((thread) => {
    const [title, preview] = [thread.title.trim() || t.untitledNote, thread.preview?.trim() ?? ''];
    return { thread, title, preview };
  });
  const found = rows.filter(({ title, preview }) => hasWords(plainLetters(`${title} ${preview}`), words));
  return (
    <Sheet title={t.forwardToNote} isTall={threads.length > fewThreads} mostHeight="70%" onClose={() => page.close()}>
      {threads.length > fewThreads && (
        <ItemSearchBar
          text={query.value}
          resultCount={found.length}
          onInput={(text) => {
            query.value = text;
          }}
        />
      )}
      <ul class="forward-targets">
        {found.map(({ thread, title, preview }) => (
          <li key={thread.id}>
            <Pressable class="forward-target" feedback="fill" onPress={() => page.close(thread)}>
              <CardIconBadge card={thread} size={40} />
              <span class="forward-target-texts" dir="auto">
                <span class="forward-target-title">{title}</span>
                {preview && <span class="forward-target-preview">{preview}</span>}
              </span>
            </Pressable>
          </li>
        ))}
      </ul>
      {found.length === 0 && <p class="forward-none text-body text-secondary">{t.noMatches}</p>}
    </Sheet>
  );
}
