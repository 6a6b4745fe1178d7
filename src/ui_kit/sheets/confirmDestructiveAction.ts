import trash from 'icon:ic:round-delete-outline';
import type { IconShape } from '../marks/Icon';
import type { Navigator } from '../pages/Navigator';
import { askChoice } from './askChoice';

interface DestructiveAction {
  readonly title: string;
  readonly message?: string;
  readonly confirmLabel: string;
  readonly icon?: IconShape;
}

/** True only when the user pressed the confirming button. */
export async function confirmDestructiveAction(navigator: Navigator, action: DestructiveAction): Promise<boolean> {
  const { confirmLabel, ...question } = action;
  const choices = [{ answer: true, label: confirmLabel, isDestructive: true }];
  return (await askChoice(navigator, { icon: trash, ...question, choices })) ?? false;
}
