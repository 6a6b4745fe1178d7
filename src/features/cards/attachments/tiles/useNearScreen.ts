import { useSignal } from '@preact/signals';
import type { RefObject } from 'preact';
import { useLayoutEffect } from 'preact/hooks';

const changes = new WeakMap<Element, (isNear: boolean) => void>();
const observers = new WeakMap<Element | Document, IntersectionObserver>();

/** Whether an element is on the screen or may soon be scrolled there. */
export function useNearScreen(element: RefObject<Element | null>): boolean {
  const isNear = useSignal(false);
  useLayoutEffect(() => {
    const { current } = element;
    if (!current) return;
    const observer = observerOf(scrollerOf(current));
    changes.set(current, (isIntersecting) => {
      isNear.value = isIntersecting;
    });
    observer.observe(current);
    return () => observer.unobserve(current);
  }, []);
  return isNear.value;
}

function observerOf(scroller: Element | Document): IntersectionObserver {
  const observer =
    observers.get(scroller) ??
    new IntersectionObserver(
      (entries) => {
        for (const { target, isIntersecting } of entries) changes.get(target)?.(isIntersecting);
      },
      { root: scroller, rootMargin: '75%' },
    );
  observers.set(scroller, observer);
  return observer;
}

function scrollerOf(element: Element): Element | Document {
  for (let parent = element.parentElement; parent; parent = parent.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(parent).overflow)) return parent;
  }
  return document;
}
