import type { CardMessagePriority } from '#features/cards/core';

const colors: Readonly<Record<CardMessagePriority, string>> = {
  high: 'var(--color-error)',
  medium: 'light-dark(#d98324, #e6a65c)',
  low: 'var(--color-primary-text)',
  none: 'color-mix(in srgb, var(--color-on-surface) 35%, transparent)',
};

export function priorityColor(priority: CardMessagePriority): string {
  return colors[priority];
}
