import './GroupedCard.css';
import type { ComponentChildren } from 'preact';

/** A rounded box of rows with a hairline between them. */
export function GroupedCard({ children }: { readonly children: ComponentChildren }) {
  return <div class="grouped-card">{children}</div>;
}
