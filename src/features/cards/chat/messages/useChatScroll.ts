import type { RefObject } from 'preact';
import { useEffect, useLayoutEffect, useMemo, useRef } from 'preact/hooks';
import type { ThreadChatPageState } from '../state/ThreadChatPageState';

/** A message in sight and where it stands. */
interface Place {
  readonly row: Element;
  readonly top: number;
}

/** Loads what the list comes close to, keeps what the user reads where it is, and goes where the page is asked to. */
export function useChatScroll(chat: ThreadChatPageState, scroller: RefObject<HTMLDivElement | null>): void {
  const { messages } = chat;
  const shown = messages.shown.value;
  const target = chat.scrollTarget.value;
  const before = useRef({ shown, hadNewer: false });
  // Read while the page still shows the messages as they were.
  const place = useMemo(() => {
    const { shown: old, hadNewer } = before.current;
    // Older messages come above without moving anything.
    const isOnlyLonger = shown.at(-1) === old.at(-1) && shown.at(-old.length) === old[0];
    return isOnlyLonger ? null : findPlace(scroller.current, hadNewer);
  }, [shown]);

  useLayoutEffect(() => {
    before.current = { shown, hadNewer: messages.hasNewer.peek() };
    const { current: list } = scroller;
    if (list && place?.row.isConnected) list.scrollTop += place.row.getBoundingClientRect().top - place.top;
  }, [shown]);

  useLayoutEffect(() => {
    const { current: list } = scroller;
    if (!list || !target) return;
    const row = target.id === null ? null : findRow(list, target.id);
    const top = row ? list.scrollTop + distanceTo(list, row, target.block) : 0;
    list.scrollTo({ top, behavior: target.isAnimated ? 'smooth' : 'instant' });
  }, [target]);

  useEffect(() => {
    const { current: list } = scroller;
    if (!list) return;
    const loadNear = () => {
      const reach = 1.5 * list.clientHeight;
      const above = list.scrollHeight - list.clientHeight + list.scrollTop;
      if (above < reach) void chat.run(() => messages.loadOlder());
      if (-list.scrollTop < reach) void chat.run(() => messages.loadNewer());
    };
    loadNear();
    list.addEventListener('scroll', loadNear, { passive: true });
    return () => list.removeEventListener('scroll', loadNear);
  }, [shown]);
}

/** While a message is being answered, it stays in sight when the keyboard or a longer text takes room. */
export function useQuotedInSight(chat: ThreadChatPageState, scroller: RefObject<HTMLDivElement | null>): void {
  const quotedId = chat.composer.reference.value?.messageId;
  useEffect(() => {
    const { current: list } = scroller;
    if (!list || !quotedId) return;
    const observer = new ResizeObserver(() => {
      const isWriting = chat.composerField.current === document.activeElement;
      const isSent = chat.composer.reference.peek()?.messageId !== quotedId; // The list follows the new message then.
      if (isWriting && !isSent) findRow(list, quotedId)?.scrollIntoView({ block: 'nearest' });
    });
    observer.observe(list);
    return () => observer.disconnect();
  }, [quotedId]);
}

function findRow(list: HTMLElement, id: string): Element | null {
  return list.querySelector(`[data-message="${CSS.escape(id)}"]`);
}

/** The first row in sight. Null at the lower end: there the newest message stays, whatever comes. */
function findPlace(list: HTMLElement | null, hasNewer: boolean): Place | null {
  if (!list || (list.scrollTop > -4 && !hasNewer)) return null;
  const { top } = list.getBoundingClientRect();
  const rows = list.querySelectorAll('[data-message]');
  let [first, end] = [0, rows.length];
  while (first < end) {
    const middle = (first + end) >> 1;
    if ((rows[middle]?.getBoundingClientRect().bottom ?? 0) > top) end = middle;
    else first = middle + 1;
  }
  const row = rows[first];
  return row ? { row, top: row.getBoundingClientRect().top } : null;
}

function distanceTo(list: HTMLElement, row: Element, block: 'start' | 'center'): number {
  const [outer, inner] = [list.getBoundingClientRect(), row.getBoundingClientRect()];
  const room = outer.height - inner.height;
  return inner.top - outer.top - (block === 'center' && room > 0 ? room / 2 : 0);
}
