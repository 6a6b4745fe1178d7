import './Unfolding.css';
import type { ComponentChildren } from 'preact';

interface UnfoldingProps {
  readonly isOpen: boolean;
  readonly children: ComponentChildren;
}

/** Opens downwards and pushes away what stands below it. */
export function Unfolding({ isOpen, children }: UnfoldingProps) {
  return (
    <div class="unfolding" data-open={isOpen} inert={!isOpen}>
      <div class="unfolding-clip">{children}</div>
    </div>
  );
}
