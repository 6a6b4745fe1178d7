import './CardsOverviewEmptyState.css';
import { texts } from '#l10n';

/** Invites to write the first note or to begin the first conversation. */
export function CardsOverviewEmptyState({ isChatsMode }: { readonly isChatsMode: boolean }) {
  const t = texts.value;
  const picture = `assets/images/empty_${isChatsMode ? 'chats' : 'notes'}_illustration`;
  return (
    <div class="overview-empty">
      <div class="overview-empty-picture">
        <img src={`${picture}.jpg`} alt="" />
        <img src={`${picture}_dark.jpg`} alt="" />
      </div>
      <h2 class="text-title-large">{isChatsMode ? t.noConversationsYet : t.noNotesYet}</h2>
      <p class="text-body">{isChatsMode ? t.createConversationHint : t.createNoteHint}</p>
    </div>
  );
}
