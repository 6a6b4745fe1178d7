import type { ComponentChildren } from 'preact';
import { useLayoutEffect, useRef } from 'preact/hooks';

interface BackgroundTileStripProps {
  readonly label: string;
  readonly children: ComponentChildren;
}

/** One line of tiles; it opens with the chosen one in sight. */
export function BackgroundTileStrip({ label, children }: BackgroundTileStripProps) {
  const strip = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const chosen = strip.current?.querySelector('[aria-checked=true]');
    if (!strip.current || !chosen) return;
    const [frame, tile] = [strip.current.getBoundingClientRect(), chosen.getBoundingClientRect()];
    strip.current.scrollLeft += tile.left + tile.width / 2 - (frame.left + frame.width / 2);
  }, []);
  return (
    <div ref={strip} class="background-tile-strip" role="radiogroup" aria-label={label}>
      {children}
    </div>
  );
}
