import type { CardsRepository, CardThread } from '#features/cards/core';
import type { CardSearchMatch } from '#features/cards/overview';
import { temporaryChatTitles, texts } from '#l10n';
import type { Navigator } from '#ui_kit';
import type { LaunchAction } from './LaunchAction';
import { pickShareTarget } from './pickShareTarget';

interface LaunchActionServices {
  readonly cards: CardsRepository;
  readonly navigator: Navigator;
  /** Shows the cards and nothing above them. */
  readonly showCards: () => void;
  /** Resolves when the page is left. */
  readonly openCard: (thread: CardThread, view: 'note' | 'chat', match: CardSearchMatch | null) => Promise<void>;
  /** Opens a card that can only be read or restored. */
  readonly openTrashedCard: (thread: CardThread) => Promise<unknown>;
}

/** Does what was asked for outside the app. The page it opens lies directly on the shell. */
export class LaunchActionHandler {
  constructor(private readonly services: LaunchActionServices) {}

  readonly handle = async (action: LaunchAction): Promise<void> => {
    switch (action.type) {
      case 'new_note':
      case 'open_temporary_note':
        return this.openScratchCard('note');
      case 'new_chat':
      case 'open_temporary_chat':
        return this.openScratchCard('chat');
      case 'open_thread':
      case 'open_message':
        return this.openCardFromAction(action.text, 'note');
      case 'open_chat':
        return this.openCardFromAction(action.text, 'chat');
      case 'open_widget':
        return this.services.showCards();
      case 'share_text':
        return this.openSharedText(action.text);
    }
  };

  private async openScratchCard(view: 'note' | 'chat'): Promise<void> {
    this.open(await this.services.cards.getOrCreateScratchCard(texts.value.temporaryChat, temporaryChatTitles), view);
  }

  private async openCardFromAction(text: string, view: 'note' | 'chat'): Promise<void> {
    const { cards } = this.services;
    const [threadId = '', messageId] = text.split(':');
    const thread = await cards.loadThread(threadId);
    const message = messageId ? await cards.loadMessage(threadId, messageId) : null;
    const groupIds = message?.groupId?.trim() ? [message.groupId.trim()] : [];
    if (thread) this.open(thread, view, message && { query: '', itemIds: [message.id], groupIds });
  }

  private async openSharedText(text: string): Promise<void> {
    const { cards, navigator } = this.services;
    const targets = (await cards.loadThreads()).filter((thread) => !thread.isArchived && !thread.deletedAt);
    targets.sort((a, b) => b.updatedAt.micros - a.updatedAt.micros);
    this.services.showCards();
    const target = await pickShareTarget(navigator, text, targets);
    if (!target) return;
    // What was typed there just before the question is stored only now.
    const thread = target === 'new' ? await cards.createThread({}) : await cards.loadThread(target.id);
    if (!thread) return;
    const draftInput = [thread.chatSettings.draftInput, text].filter(Boolean).join('\n');
    await cards.changeThread(thread.id, { chatSettings: { draftInput } });
    this.open({ ...thread, chatSettings: { ...thread.chatSettings, draftInput } }, 'chat');
  }

  private open(thread: CardThread, view: 'note' | 'chat', match: CardSearchMatch | null = null): void {
    const { showCards, openCard, openTrashedCard } = this.services;
    showCards();
    void (thread.deletedAt ? openTrashedCard(thread) : openCard(thread, view, match));
  }
}
