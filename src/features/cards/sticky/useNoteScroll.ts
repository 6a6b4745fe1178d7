import type { RefObject } from 'preact';
import { useEffect } from 'preact/hooks';
import { animateOnce, keyboardInset, nextPaint } from '#ui_kit';
import { caretBox } from './caretBox';
import type { StickyNoteState } from './StickyNoteState';

/** Brings the line that is being written, and items that the user is led to, into the part of the page that is seen. */
export function useNoteScroll(note: StickyNoteState, scroller: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const area = scroller.current;
    if (!area) return;
    const showEditor = () => requestAnimationFrame(() => bringIntoEasyReach(area));
    const followLines = ({ inputType }: InputEvent) => {
      if (inputType === 'insertLineBreak' || inputType === 'insertFromPaste') void nextPaint().then(showEditor);
    };
    area.addEventListener('focusin', showEditor);
    area.addEventListener('input', followLines);
    const endings = [
      keyboardInset.subscribe(showEditor),
      note.scrollTarget.subscribe((target) => {
        if (target) showTarget(area, `[data-row="${CSS.escape(target.id)}"]`);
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
function showTarget(area: HTMLElement, selector: string): void {
  const before = area.querySelector(selector);
  const placeBefore = before && placeOf(area, before);
  let framesLeft = 60;
  const show = () => {
    const row = area.querySelector(selector);
    if (row) {
      const distance = placeBefore === null ? 0 : placeBefore - placeOf(area, row);
      bringIntoSight(area, row);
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

/** Leaves the edited row alone while it stands well above the keyboard, so that the page does not move at each tap. */
function bringIntoEasyReach(area: HTMLElement): void {
  const field = document.activeElement;
  if (!(field instanceof HTMLTextAreaElement) || !area.contains(field)) return;
  const row = (field.closest('[data-row]') ?? field).getBoundingClientRect();
  const box = row.height > area.clientHeight * 0.6 ? caretBox(field) : row;
  if (box && !isSeen(area, box, 0.76)) scrollTo(area, box, 0.42 * (1 - box.height / area.clientHeight));
}

function bringIntoSight(area: HTMLElement, row: Element): void {
  const box = row.getBoundingClientRect();
  if (!isSeen(area, box, 1)) scrollTo(area, box, 0.14);
}

/** Whether all of a box stands in the upper `part` of the visible height. */
function isSeen(area: HTMLElement, box: DOMRect, part: number): boolean {
  const { top, height } = area.getBoundingClientRect();
  return box.top >= top && box.bottom <= top + height * part;
}

/** `place` is the part of the visible height above the box. */
function scrollTo(area: HTMLElement, box: DOMRect, place: number): void {
  const { top, height } = area.getBoundingClientRect();
  area.scrollBy({ top: box.top - top - height * place });
}
