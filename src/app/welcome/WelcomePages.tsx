import './WelcomePages.css';
import { useSignal } from '@preact/signals';
import { useEffect, useLayoutEffect, useRef } from 'preact/hooks';
import { allTexts } from '#l10n/later';
import { Button, type OpenPage } from '#ui_kit';
import { WelcomeSlide } from './WelcomeSlide';

/** A tap that was meant for the app's icon must not skip the welcome. */
const readyMillis = 900;
/** Nor may the second of two quick taps on "Next" skip the last page. */
const lastReadyMillis = 400;

/** Three pictures that say what the app is for. `page` closes with true when the user has seen or skipped them. */
export function WelcomePages({ page }: { readonly page: OpenPage<boolean> }) {
  const t = allTexts.value;
  const scroller = useRef<HTMLDivElement>(null);
  const shown = useSignal(0);
  const isReady = useSignal(false);
  const slides = [
    { picture: 'notes', title: t.welcomeNotesTitle, text: t.welcomeNotesText },
    { picture: 'days', title: t.welcomeDaysTitle, text: t.welcomeDaysText },
    { picture: 'nest', title: t.welcomeNestTitle, text: t.welcomeNestText },
  ];
  const isLast = shown.value === slides.length - 1;
  useLayoutEffect(() => {
    if (isLast) isReady.value = false;
    const ready = () => {
      isReady.value = true;
    };
    const timer = setTimeout(ready, isLast ? lastReadyMillis : readyMillis);
    return () => clearTimeout(timer);
  }, [isReady, isLast]);

  const footer = useRef<HTMLElement>(null);
  useEffect(() => {
    // The button lost it while it was not ready.
    const isFocusLost = isLast && isReady.value && document.activeElement === document.body;
    if (isFocusLost) footer.current?.querySelector('button')?.focus();
  }, [isLast, isReady.value]);

  const scrollTo = (index: number) => scroller.current?.children[index]?.scrollIntoView({ behavior: 'smooth' });
  useEffect(() => {
    return page.interceptBack(() => {
      if (shown.value === 0) return false;
      scrollTo(shown.value - 1);
      return true;
    });
  });

  const finish = () => page.close(true);
  const goOn = () => (isLast ? finish() : scrollTo(shown.value + 1));
  const slide = slides[shown.value];
  return (
    <main class="welcome-pages">
      <div
        ref={scroller}
        class="welcome-pages-scroller"
        // biome-ignore lint/a11y/noNoninteractiveTabindex: Arrow keys turn the pages then.
        tabIndex={0}
        onScroll={({ currentTarget: { scrollLeft, offsetWidth } }) => {
          shown.value = Math.round(Math.abs(scrollLeft) / offsetWidth);
        }}
      >
        {slides.map((slide, index) => (
          <WelcomeSlide key={slide.picture} {...slide} isShown={index === shown.value} />
        ))}
      </div>
      <p class="visually-hidden" aria-live="polite">
        {shown.value > 0 && `${slide?.title}. ${slide?.text}`}
      </p>
      <div class="welcome-pages-skip">
        {!isLast && <Button look="plain" label={t.guideSkip} isDisabled={!isReady.value} onPress={finish} />}
      </div>
      <footer ref={footer} class="welcome-pages-footer">
        <div class="welcome-pages-dots">
          {slides.map((slide, index) => (
            <span key={slide.picture} data-shown={index === shown.value} />
          ))}
        </div>
        <Button
          isWide
          isOnce={isLast}
          label={isLast ? t.guideStart : t.guideNext}
          isDisabled={!isReady.value}
          onPress={goOn}
        />
      </footer>
    </main>
  );
}
