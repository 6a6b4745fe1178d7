import type { CardTodoGroup } from './CardTodoGroup';
import type { CardMessagePriority } from './enums';

/** A reusable checklist that new cards start from. */
export interface CardTemplate {
  readonly id: string;
  readonly name: string;
  readonly items: readonly string[];
  /** By position of the item; a missing entry is ungrouped. */
  readonly itemGroupIds: readonly (string | null)[];
  /** By position of the item; a missing entry is "none". */
  readonly itemPriorities: readonly CardMessagePriority[];
  readonly groups: readonly CardTodoGroup[];
  readonly colorValue: number | null;
  readonly stickyIconKey: string | null;
  readonly stickyBackgroundIllustrationKey: string | null;
  readonly stickyBackgroundIllustrationOpacity: number | null;
  readonly stickyBackgroundImagePath: string | null;
  readonly stickyBackgroundImageOpacity: number | null;
}
