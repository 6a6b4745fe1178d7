import './FadeThroughSwitcher.css';
import type { ComponentChild } from 'preact';
import { useLayoutEffect, useRef, useState } from 'preact/hooks';

interface SwitchedPage {
  readonly key: string;
  readonly content: ComponentChild;
}

interface FadeThroughSwitcherProps {
  /** Pages listed here keep their state and scroll place while another one is shown. */
  readonly pages: readonly SwitchedPage[];
  readonly shownKey: string;
}

/** Pages that take turns in one place: the old one fades out, then the new one fades in and grows into its place. */
export function FadeThroughSwitcher({ pages, shownKey }: FadeThroughSwitcherProps) {
  const shown = pages.find((page) => page.key === shownKey);
  const last = useRef(shown);
  const [left, setLeaving] = useState<SwitchedPage | null>(null);
  // At once, or the old page would be gone for one frame and begin anew with what the new one shows.
  const leaving = last.current && last.current.key !== shownKey ? last.current : left;

  useLayoutEffect(() => {
    const before = last.current;
    last.current = shown;
    if (before && before.key !== shownKey) setLeaving(before);
  });

  const others =
    leaving && leaving.key !== shownKey && !pages.some((page) => page.key === leaving.key) ? [leaving] : [];
  return (
    <div class="fade-through">
      {[...pages, ...others].map((page) => {
        const isShown = page.key === shownKey;
        const isLeaving = page.key === leaving?.key;
        const state = isShown ? (leaving ? 'entering' : 'shown') : isLeaving ? 'leaving' : 'hidden';
        return (
          <div
            key={page.key}
            class="fade-through-page"
            data-state={state}
            onAnimationEnd={(event) => {
              if (isShown && event.target === event.currentTarget) setLeaving(null);
            }}
          >
            {page.content}
          </div>
        );
      })}
    </div>
  );
}
