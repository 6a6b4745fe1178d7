import type { RefObject } from 'preact';
import { useEffect } from 'preact/hooks';
import { animateOnce, keyboardInset, nextPaint } from '#ui_kit';
import type { StickyNoteState } from './state/StickyNoteState';
import { letterBox } from './text/letterBox';

/** Some keyboards paste as if they typed. */
const pastedLetters = 30;

/** Brings the line that is being written, and items that the user is led to, into the part of the page that is seen. */
export function useNoteScroll(note: StickyNoteState, scroller: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const area = scroller.current;
    if (!area) return;
    const showEditor = () => requestAnimationFrame(() => bringIntoEasyReach(area));
    const followLines = ({ inputType, data }: InputEvent) => {
      const isPasted =
        inputType === 'insertFromPaste' || (inputType === 'insertText' && (data?.length ?? 0) > pastedLetters);
      if (isPasted || inputType === 'insertLineBreak') void nextPaint().then(showEditor);
    };
    area.addEventListener('focusin', showEditor);
    area.addEventListener('input', followLines);
    const endings = [
      keyboardInset.subscribe(showEditor),
      note.scrollTarget.subscribe((target) => {
        if (target) showTarget(area, `[data-row="${CSS.escape(target.id)}"]`, note.search.findIn(target.id));
      }),
    ];
    return () => {
      area.removeEventListener('focusin', showEditor);
      area.removeEventListener('input', followLines);
      for (const end of endings) end();
    };
  }, []);
}

/** The row may stand in a section that opens only now, far down in a long one, or still where it was moved from. */
function showTarget(area: HTMLElement, selector: string, find: number | null): void {
  const before = area.querySelector(selector);
  const placeBefore = before && placeOf(area, before);
  let framesLeft = 60;
  const show = () => {
    const row = area.querySelector(selector);
    if (row) {
      const distance = placeBefore === null ? 0 : placeBefore - placeOf(area, row);
      keepInSight(area, row, find);
      glide(row, distance);
    } else if (framesLeft-- > 0) {
      requestAnimationFrame(show);
    }
  };
  requestAnimationFrame(show);
}

/** From the top of the note, in pixels. */
function placeOf(area: HTMLElement, row: Element): number {
  return row.getBoundingClientRect().top + area.scrollTop;
}

/** Lets a row that was moved come from where it stood. */
function glide(row: Element, distance: number): void {
  if (Math.abs(distance) < 1) return;
  animateOnce(row, { transform: [`translateY(${distance}px)`, 'none'] }, 150);
}

const settledMillis = 1000;

/** Rows above that are drawn only now would push the row away again; the user's own scrolling ends it. */
function keepInSight(area: HTMLElement, row: Element, find: number | null): void {
  bringIntoSight(area, row, find);
  const ending = new AbortController();
  const { signal } = ending;
  const growth = new ResizeObserver(async () => {
    await Promise.allSettled(row.getAnimations().map(({ finished }) => finished)); // Until then it is not in its place.
    if (!signal.aborted) bringIntoSight(area, row, find);
  });
  for (const part of area.children) growth.observe(part);
  signal.addEventListener('abort', () => growth.disconnect());
  for (const type of ['touchstart', 'wheel', 'keydown']) {
    area.addEventListener(type, () => ending.abort(), { signal, passive: true });
  }
  setTimeout(() => ending.abort(), settledMillis);
}

/** Leaves the edited row alone while it stands well above the keyboard, so that the page does not move at each tap. */
function bringIntoEasyReach(area: HTMLElement): void {
  const field = document.activeElement;
  if (!(field instanceof HTMLTextAreaElement) || !area.contains(field)) return;
  const box = boxToShow(area, field.closest('[data-row]') ?? field);
  if (box && !isSeen(area, box, 0.76)) scrollTo(area, box, 0.42 * (1 - box.height / area.clientHeight));
}

function bringIntoSight(area: HTMLElement, row: Element, find: number | null): void {
  const isAmongOthers = row.matches('[data-type=media]'); // Attachments stand side by side.
  const box = boxToShow(area, row, find);
  if (isAmongOthers) row.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  else if (box && !isSeen(area, box, 1)) scrollTo(area, box, 0.14);
}

/** Of a row that fills the screen only the find or the caret matters; without one, it stays where the user reads. */
function boxToShow(area: HTMLElement, row: Element, find: number | null = null): DOMRect | null {
  const box = row.getBoundingClientRect();
  if (box.height <= area.getBoundingClientRect().height * 0.6) return box;
  const shown = row.querySelector('.sticky-entry-shown, .sticky-entry-far');
  if (shown && find !== null) return letterBox(shown, find);
  const field = document.activeElement;
  if (shown && field instanceof HTMLTextAreaElement && row.contains(field)) {
    const { selectionStart, selectionEnd } = field;
    return selectionStart === selectionEnd ? letterBox(shown, Math.max(selectionEnd - 1, 0)) : null;
  }
  const { top, bottom } = area.getBoundingClientRect();
  return box.top < bottom && box.bottom > top ? null : box;
}

/** Whether all of a box stands in the upper `part` of the visible height. */
function isSeen(area: HTMLElement, box: DOMRect, part: number): boolean {
  const { top, height } = area.getBoundingClientRect();
  return box.top >= top && box.bottom <= top + height * part;
}

/** `place` is the part of the visible height above the box. */
function scrollTo(area: HTMLElement, box: DOMRect, place: number): void {
  const { top, height } = area.getBoundingClientRect();
  const size = height / area.offsetHeight; // A page that still arrives is drawn smaller.
  area.scrollBy({ top: (box.top - top - height * place) / size });
}
