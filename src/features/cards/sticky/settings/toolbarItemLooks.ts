import camera from 'icon:ic:outline-camera-alt';
import idea from 'icon:ic:outline-emoji-objects';
import file from 'icon:ic:outline-insert-drive-file';
import palette from 'icon:ic:outline-palette';
import gallery from 'icon:ic:outline-photo-library';
import todo from 'icon:ic:round-add-task';
import fold from 'icon:ic:round-unfold-less';
import unfold from 'icon:ic:round-unfold-more';
import { allTexts } from '#l10n/later';
import type { IconShape } from '#ui_kit';
import type { StickyToolbarItem } from '../state/StickyToolbarSettings';

interface Look {
  readonly label: string;
  readonly icon: IconShape;
}

export function toolbarItemLooks(isSomeSectionOpen = true): Readonly<Record<StickyToolbarItem, Look>> {
  const t = allTexts.value;
  return {
    addTodo: { label: t.addTodo, icon: todo },
    addIdea: { label: t.addIdea, icon: idea },
    appearance: { label: t.noteBackground, icon: palette },
    media: { label: t.photos, icon: gallery },
    camera: { label: t.iconCamera, icon: camera },
    file: { label: t.attachmentFile, icon: file },
    sections: isSomeSectionOpen
      ? { label: t.editorCollapseAllSections, icon: fold }
      : { label: t.editorExpandAllSections, icon: unfold },
  };
}
