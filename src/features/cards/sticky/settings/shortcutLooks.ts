import alarm from 'icon:ic:outline-alarm';
import folder from 'icon:ic:outline-folder';
import share from 'icon:ic:outline-ios-share';
import template from 'icon:ic:outline-library-add';
import gallery from 'icon:ic:outline-photo-library';
import pin from 'icon:ic:outline-push-pin';
import eye from 'icon:ic:outline-visibility';
import search from 'icon:ic:round-search';
import { texts } from '#l10n';
import type { IconShape } from '#ui_kit';
import type { StickyTopShortcutItem } from '../state/StickyTopShortcutSlots';

interface ShortcutLook {
  readonly value: StickyTopShortcutItem;
  readonly label: string;
  readonly icon: IconShape;
}

/** The shortcuts whose features are there. */
export function shortcutLooks(): readonly ShortcutLook[] {
  const t = texts.value;
  return [
    { value: 'pin', label: t.cardPin, icon: pin },
    { value: 'reminder', label: t.reminder, icon: alarm },
    { value: 'search', label: t.search, icon: search },
    { value: 'attachments', label: t.attachments, icon: gallery },
    { value: 'toggleCompletedSection', label: t.showCompletedTasks, icon: eye },
    { value: 'manageGroups', label: t.manageGroups, icon: folder },
    { value: 'share', label: t.commonShare, icon: share },
    { value: 'saveTemplate', label: t.saveAsTemplate, icon: template },
  ];
}
