import idea from 'icon:ic:outline-emoji-objects';
import palette from 'icon:ic:outline-palette';
import todo from 'icon:ic:round-add-task';
import fold from 'icon:ic:round-unfold-less';
import unfold from 'icon:ic:round-unfold-more';
import { texts } from '#l10n';
import type { IconShape } from '#ui_kit';
import type { UsableToolbarItem } from './StickyToolbarSettings';

interface Look {
  readonly label: string;
  readonly icon: IconShape;
}

export function toolbarItemLooks(isSomeSectionOpen = true): Readonly<Record<UsableToolbarItem, Look>> {
  const t = texts.value;
  return {
    addTodo: { label: t.addTodo, icon: todo },
    addIdea: { label: t.addIdea, icon: idea },
    appearance: { label: t.noteBackground, icon: palette },
    sections: isSomeSectionOpen
      ? { label: t.editorCollapseAllSections, icon: fold }
      : { label: t.editorExpandAllSections, icon: unfold },
  };
}
