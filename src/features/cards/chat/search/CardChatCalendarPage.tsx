import './CardChatCalendarPage.css';
import chevron from 'icon:f7:chevron-left';
import { useComputed, useSignal } from '@preact/signals';
import { useEffect, useLayoutEffect, useRef } from 'preact/hooks';
import type { ConversationDay } from '#features/cards/core';
import { texts } from '#l10n';
import { EmptyState, IconButton, MonthDayGrid, MonthHeader, WeekdayHeaderRow } from '#ui_kit';
import type { ThreadChatPageState } from '../state/ThreadChatPageState';
import { pickChatMonth } from './ChatMonthJumpSheet';
import { chatMonths } from './chatMonths';

interface CardChatCalendarPageProps {
  readonly chat: ThreadChatPageState;
  readonly onOpenMessage: (id: string) => void;
}

/** The days on which something was said; a tap leads to the first message of a day. */
export function CardChatCalendarPage({ chat, onOpenMessage }: CardChatCalendarPageProps) {
  const { cards, clock, navigator } = chat.services;
  const now = clock.now();
  const list = useRef<HTMLDivElement>(null);
  const days = useSignal<readonly ConversationDay[] | null>(null);
  const months = useComputed(() => chatMonths(days.value ?? [], now)).value;
  const shownIndex = useSignal(0);
  const jumpTo = (index: number) => {
    const month = list.current?.children[index];
    if (month instanceof HTMLElement) list.current?.scrollTo(0, month.offsetTop);
  };

  useEffect(() => {
    void chat.run(async () => {
      const { hideCompletedTodos } = chat.settings.peek();
      days.value = await cards.loadConversationDays(chat.thread.peek().id, hideCompletedTodos);
    });
  }, [chat]);

  useLayoutEffect(() => {
    shownIndex.value = months.findLastIndex(({ month }) => month.micros <= now.micros);
    jumpTo(shownIndex.value);
  }, [months]);

  const followScroll = () => {
    if (!list.current) return;
    const { children, scrollTop, clientHeight, scrollHeight } = list.current;
    const isAtEnd = scrollTop + clientHeight > scrollHeight - 4;
    const top = isAtEnd ? scrollHeight : scrollTop + 24;
    shownIndex.value = Math.max(
      0,
      [...children].findLastIndex((month) => (month as HTMLElement).offsetTop <= top),
    );
  };

  const pickMonthAndJump = async () => {
    const index = await pickChatMonth(
      navigator,
      months.map(({ month }) => month),
      shownIndex.value,
    );
    if (index !== undefined) jumpTo(index);
  };

  const shown = months[shownIndex.value];
  return (
    <main class="chat-calendar-page">
      <header class="chat-calendar-header">
        <IconButton icon={chevron} iconSize={24} isMirrored label={texts.value.back} onPress={() => navigator.back()} />
        {shown && (
          <MonthHeader month={shown.month} {...(months.length > 1 && { onPress: () => void pickMonthAndJump() })} />
        )}
      </header>
      {days.value?.length === 0 ? (
        <EmptyState title={texts.value.noMessagesYet} />
      ) : (
        <>
          <WeekdayHeaderRow />
          <div ref={list} class="chat-calendar-months" onScroll={followScroll}>
            {months.map(({ month, messageIds }) => (
              <MonthDayGrid
                key={month.micros}
                month={month}
                today={now}
                markedDays={new Set(messageIds.keys())}
                onSelect={(day) => onOpenMessage(messageIds.get(day) ?? '')}
              />
            ))}
          </div>
        </>
      )}
    </main>
  );
}
