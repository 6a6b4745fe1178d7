import type { ComponentChildren } from 'preact';

/** Wheels side by side, such as hours and minutes. They run from left to right in every language. */
export function WheelGroup({ children }: { readonly children: ComponentChildren }) {
  return (
    <div class="wheel-group" dir="ltr">
      {children}
    </div>
  );
}
