import type { RefObject } from 'preact';
import { useEffect } from 'preact/hooks';
import { keyboardInset } from '#ui_kit';
import type { StickyNoteState } from './StickyNoteState';

/** Brings the line that is being written, and items that the user is led to, into the part of the page that is seen. */
export function useNoteScroll(note: StickyNoteState, scroller: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const area = scroller.current;
    if (!area) return;
    const showEditor = () => requestAnimationFrame(() => bringIntoEasyReach(area));
    area.addEventListener('focusin', showEditor);
    const endings = [
      keyboardInset.subscribe(showEditor),
      note.scrollTarget.subscribe((target) => {
        if (target) showTarget(area, `[data-row="${CSS.escape(target.id)}"]`);
      }),
    ];
    return () => {
      area.removeEventListener('focusin', showEditor);
      for (const end of endings) end();
    };
  }, []);
}

/** The row may stand in a section that opens only now, far down in a long one, or still where it was moved from. */
function showTarget(area: HTMLElement, selector: string): void {
  const before = area.querySelector(selector);
  const placeBefore = before && placeOf(area, before);
  let framesLeft = 30;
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
  row.animate({ transform: [`translateY(${distance}px)`, 'none'] }, { duration: 150, easing: 'ease-out' });
}

/** Leaves the edited row alone while it stands well above the keyboard, so that the page does not move at each tap. */
function bringIntoEasyReach(area: HTMLElement): void {
  const field = document.activeElement;
  const row = field?.closest('[data-row]') ?? field;
  if (!row || !area.contains(row)) return;
  const part = row.getBoundingClientRect().height / area.getBoundingClientRect().height;
  if (part > 0.6) return; // The browser follows the caret through a long text.
  if (!isSeen(area, row, 0.76)) scrollTo(area, row, 0.42 * (1 - part));
}

function bringIntoSight(area: HTMLElement, row: Element): void {
  if (!isSeen(area, row, 1)) scrollTo(area, row, 0.14);
}

/** Whether all of a row stands in the upper `part` of the visible height. */
function isSeen(area: HTMLElement, row: Element, part: number): boolean {
  const view = area.getBoundingClientRect();
  const box = row.getBoundingClientRect();
  return box.top >= view.top && box.bottom <= view.top + view.height * part;
}

/** `place` is the part of the visible height above the row. */
function scrollTo(area: HTMLElement, row: Element, place: number): void {
  const view = area.getBoundingClientRect();
  area.scrollBy({ top: row.getBoundingClientRect().top - view.top - view.height * place });
}
