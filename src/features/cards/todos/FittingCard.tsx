import type { ComponentChildren } from 'preact';
import { useLayoutEffect, useRef } from 'preact/hooks';

/** Shows something of a fixed width smaller where there is less room. */
export function FittingCard({ children }: { readonly children: ComponentChildren }) {
  const frame = useRef<HTMLDivElement>(null);
  const content = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const fit = () => {
      if (!frame.current || !content.current) return;
      const scale = Math.min(1, frame.current.offsetWidth / content.current.offsetWidth);
      content.current.style.transform = `scale(${scale})`;
      frame.current.style.blockSize = `${content.current.offsetHeight * scale}px`;
    };
    const observer = new ResizeObserver(fit);
    for (const element of [frame.current, content.current]) if (element) observer.observe(element);
    return () => observer.disconnect();
  }, []);
  return (
    <div ref={frame} class="fitting-card">
      <div ref={content} class="fitting-card-content">
        {children}
      </div>
    </div>
  );
}
