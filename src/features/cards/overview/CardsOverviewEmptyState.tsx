import './CardsOverviewEmptyState.css';
import { texts } from '#l10n';

interface CardsOverviewEmptyStateProps {
  readonly isChatsMode: boolean;
  /** The add button is in the bar above, not floating. */
  readonly hasAddButton: boolean;
}

/** Invites to write the first note or to begin the first conversation. */
export function CardsOverviewEmptyState({ isChatsMode, hasAddButton }: CardsOverviewEmptyStateProps) {
  const t = texts.value;
  const chatHint = hasAddButton ? t.createConversationHint : t.tapToStartConversationHint;
  const picture = `assets/images/empty_${isChatsMode ? 'chats' : 'notes'}_illustration`;
  return (
    <div class="overview-empty">
      <div class="overview-empty-picture">
        <img src={`${picture}.jpg`} alt="" />
        <img src={`${picture}_dark.jpg`} alt="" />
      </div>
      <h2 class="text-title-large">{isChatsMode ? t.noConversationsYet : t.noNotesYet}</h2>
      <p class="text-body">{isChatsMode ? chatHint : t.createNoteHint}</p>
    </div>
  );
}
