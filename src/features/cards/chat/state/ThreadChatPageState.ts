import { computed, type Signal, signal } from '@preact/signals';
import { createRef } from 'preact';
import { cancelArriving, changeArriving, pauseAllMediaPlayback } from '#features/cards/attachments';
import {
  type CardDraft,
  type CardMessage,
  type CardMessagePatch,
  CardMessageReference,
  type CardThread,
  TodoRules,
} from '#features/cards/core';
import { prepareLinkPreviews } from '#features/cards/links';
import { askCompletedReminderChoice, editItemReminder, isReminderPending } from '#features/cards/reminders';
import type { ReminderTarget } from '#features/cards/reminders/store';
import { TickedItems } from '#features/cards/todos';
import { ChatCard } from './ChatCard';
import { ChatComposer } from './ChatComposer';
import { ChatGlobalSettings, withGlobalAppearance } from './ChatGlobalSettings';
import { ChatMessages } from './ChatMessages';
import { ChatSelection } from './ChatSelection';
import type { ThreadChatServices } from './ThreadChatServices';

/** Where the list goes next: to a message, or to the newest one. */
export interface ChatScrollTarget {
  readonly id: string | null;
  readonly block: 'start' | 'center';
  readonly isAnimated: boolean;
}

const highlightMillis = 2600;

/** One open conversation: its messages, the one that is being written, and what the user can do with them. */
export class ThreadChatPageState {
  readonly card: ChatCard;
  readonly thread: Signal<CardThread>;
  readonly isLoaded = signal(false);
  readonly error = signal<unknown>(null);
  readonly highlightedId = signal<string | null>(null);
  readonly scrollTarget = signal<ChatScrollTarget | null>(null);
  readonly globalSettings: ChatGlobalSettings;
  /** The look that is shown: the card's own, completed by the shared one. */
  readonly settings = computed(() => withGlobalAppearance(this.thread.value.chatSettings, this.globalSettings.load()));
  readonly messages: ChatMessages;
  /** Completed todos that are to be hidden wait until the taps pause. */
  readonly ticked = new TickedItems(() => this.messages.hideCompleted());
  readonly selection = new ChatSelection();
  /** The message whose actions are offered, and where its bubble stands. */
  readonly menu = signal<{ readonly id: string; readonly bubble: DOMRect } | null>(null);
  /** The panel under the input, with what else can be done there. */
  readonly isMoreOpen = signal(false);
  readonly composerField = createRef<HTMLTextAreaElement>();
  private dismissedMenuId: string | null = null;
  private highlightTimer: ReturnType<typeof setTimeout> | undefined;
  private endings: readonly (() => void)[] = [];

  constructor(
    thread: CardThread,
    readonly services: ThreadChatServices,
    /** The message at which the page opens. */
    private readonly focus: Pick<ChatScrollTarget, 'id' | 'block'> = { id: null, block: 'center' },
    /** A second page of the same conversation goes on with the same draft. */
    readonly composer: ChatComposer = new ChatComposer(
      thread.id,
      services.cards,
      services.clock,
      () => this.card.keepWritten(),
      (error) => this.onError(error),
    ),
  ) {
    const { cards, preferences } = services;
    const messagesOnPage = () => this.messages.shown.peek().map(({ message }) => message.peek());
    this.card = new ChatCard(thread, cards, messagesOnPage, (error) => this.onError(error));
    this.thread = this.card.thread;
    this.globalSettings = new ChatGlobalSettings(preferences);
    const hidesCompleted = () => this.settings.peek().hideCompletedTodos;
    const isKept = (id: string) => this.ticked.isKept(id);
    this.messages = new ChatMessages(thread.id, cards, hidesCompleted, isKept, (messages) =>
      prepareLinkPreviews(
        messages.map(({ content }) => content),
        services,
      ),
    );
    composer.begin(thread.chatSettings.draftInput);
  }

  async load(): Promise<void> {
    const { cards, changes } = this.services;
    const { id: threadId } = this.thread.peek();
    const stopListening = changes.listen((change) => {
      const ids = change.threads.get(threadId);
      if (!ids) return;
      void this.card.load().catch(this.onError);
      void this.messages.follow(change).catch(this.onError);
      void this.selection.follow(ids, (id) => cards.loadMessage(threadId, id)).catch(this.onError);
    });
    this.endings = [stopListening, this.messages.followArriving()];
    try {
      const [choices] = await Promise.all([this.composer.loadChoices(), this.card.load(), this.openMessages()]);
      const hasTodos = this.messages.shown.peek().some(({ message }) => message.peek().type === 'todo');
      this.composer.begin(this.thread.peek().chatSettings.draftInput, choices ?? { type: hasTodos ? 'todo' : 'idea' });
      this.isLoaded.value = true;
    } catch (error) {
      this.onError(error);
    }
  }

  async sendText(): Promise<void> {
    const { cards, clock } = this.services;
    const message = this.composer.take(this.messages.timeOfNext(clock.now()));
    if (!message) return;
    if (!this.messages.hasNewer.peek()) this.messages.add(message);
    try {
      await Promise.all([cards.sendMessage(message), this.scrollToBottom(false)]);
    } catch (error) {
      this.messages.remove(message.id);
      this.composer.putBack(message);
      this.onError(error);
    }
  }

  /** Shows a change of a message at once; when it cannot be stored, everything stands as before. Others may have moved it. */
  async changeMessage(id: string, patch: CardMessagePatch, textBefore?: string): Promise<void> {
    const before = this.messages.find(id);
    this.messages.patch(id, patch);
    try {
      const { id: threadId } = this.thread.peek();
      if (!changeArriving(id, patch)) await this.services.cards.changeMessage(threadId, id, patch, textBefore);
    } catch (error) {
      const fields = Object.keys(patch) as (keyof CardMessagePatch)[];
      if (before) this.messages.patch(id, Object.fromEntries(fields.map((field) => [field, before[field]])));
      this.onError(error);
    }
  }

  async toggleCompleted(message: CardMessage): Promise<void> {
    const { navigator, clock } = this.services;
    const isReminded = !message.isCompleted && isReminderPending(this.services, this.reminderTarget(message));
    const choice = isReminded ? await askCompletedReminderChoice(navigator) : 'clearReminder';
    if (choice === 'cancel' || !this.ticked.keep(message)) return;
    const isKept = choice === 'keepReminder';
    await this.changeMessage(message.id, TodoRules.toggleCompleted(message, clock.now(), isKept));
  }

  async editReminder(message: CardMessage): Promise<void> {
    await editItemReminder(this.services, this.thread.peek(), message);
  }

  reminderTarget(item: CardMessage): ReminderTarget {
    return { card: this.thread.peek(), item };
  }

  /** Turns a todo into an idea, and an idea into a todo. */
  toggleType(message: CardMessage): Promise<void> {
    return this.changeMessage(message.id, TodoRules.toggleKind(message, 'chat'));
  }

  switchSide({ id, author }: CardMessage): Promise<void> {
    return this.changeMessage(id, { author: author === 'sender' ? 'receiver' : 'sender' });
  }

  async deleteMessage({ id, threadId }: CardMessage): Promise<void> {
    const { cards } = this.services;
    if (cancelArriving(cards, id)) return;
    await this.run(async () => {
      if (await cards.loadMessage(threadId, id)) await cards.deleteMessage(threadId, id); // Others may have moved it away.
    });
  }

  /** Keeps what is being typed, until the change that contains it is stored. */
  async keepDraft(draft: Omit<CardDraft, 'threadId'>): Promise<void> {
    this.card.keepWritten();
    await this.run(() => this.services.cards.keepDraft({ threadId: this.thread.peek().id, ...draft }));
  }

  /** Brings a message into sight, however old it is. False when it is gone. */
  async jumpToMessage(id: string, isAnimated = true, block: ChatScrollTarget['block'] = 'center'): Promise<boolean> {
    const isHere = this.messages.find(id) !== null;
    if (!isHere && !(await this.messages.open(id))) return false;
    this.scrollTarget.value = { id, block, isAnimated: isAnimated && isHere };
    clearTimeout(this.highlightTimer);
    this.highlightedId.value = id;
    this.highlightTimer = setTimeout(() => {
      this.highlightedId.value = null;
    }, highlightMillis);
    return true;
  }

  /** The next message will quote this one. */
  quote(message: CardMessage): void {
    this.composer.quote(CardMessageReference.to(message));
    this.composerField.current?.focus(); // At once: phones open the keyboard only for a tap.
  }

  async scrollToBottom(isAnimated: boolean): Promise<void> {
    const isFarAway = this.messages.hasNewer.peek();
    if (isFarAway) await this.messages.open();
    this.scrollTarget.value = { id: null, block: 'center', isAnimated: isAnimated && !isFarAway };
  }

  openMenu(id: string, bubble: DOMRect): void {
    const isDismissedByThisTap = this.dismissedMenuId === id;
    this.dismissedMenuId = null;
    if (isDismissedByThisTap) return;
    pauseAllMediaPlayback();
    this.menu.value = { id, bubble };
  }

  /** A press beside the menu closes it; on the bubble that it belongs to, that is all it does. */
  dismissMenu(): void {
    this.dismissedMenuId = this.menu.peek()?.id ?? null;
    this.menu.value = null;
  }

  /** True when Back was used up for something that lies over the conversation. */
  leaveMode(): boolean {
    if (this.menu.peek()) this.menu.value = null;
    else if (this.selection.isActive.peek()) this.selection.end();
    else if (this.isMoreOpen.peek()) this.isMoreOpen.value = false;
    else return false;
    return true;
  }

  /** Does something that the store may refuse; the user learns about it. */
  async run(action: () => Promise<unknown>): Promise<boolean> {
    try {
      await action();
      return true;
    } catch (error) {
      this.onError(error);
      return false;
    }
  }

  /** The page was left. */
  close(): void {
    for (const end of this.endings) end();
    clearTimeout(this.highlightTimer);
    if (!this.card.isGone.peek()) void this.composer.flush();
  }

  private async openMessages(): Promise<void> {
    const { id, block } = this.focus;
    if (id === null || !(await this.jumpToMessage(id, false, block))) await this.messages.open();
  }

  private readonly onError = (error: unknown) => {
    if (!this.card.isGone.peek()) this.error.value = error;
  };
}
