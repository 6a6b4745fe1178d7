import { useSignal } from '@preact/signals';
import type { RefObject } from 'preact';
import { useLayoutEffect } from 'preact/hooks';

const changes = new WeakMap<Element, (isNear: boolean) => void>();
let observer: IntersectionObserver | undefined;

/** Whether an element is on the screen or may soon be scrolled there. */
export function useNearScreen(element: RefObject<Element | null>): boolean {
  const isNear = useSignal(false);
  useLayoutEffect(() => {
    const { current } = element;
    if (!current) return;
    observer ??= new IntersectionObserver(
      (entries) => {
        for (const { target, isIntersecting } of entries) changes.get(target)?.(isIntersecting);
      },
      { rootMargin: '75%', scrollMargin: '75%' } as IntersectionObserverInit,
    );
    changes.set(current, (isIntersecting) => {
      isNear.value = isIntersecting;
    });
    observer.observe(current);
    return () => observer?.unobserve(current);
  }, []);
  return isNear.value;
}
