import type { ComponentChild } from 'preact';
import { allTexts } from '#l10n/later';
import { CountdownWidgetPreview } from './CountdownWidgetPreview';
import { NoteTasksWidgetPreview } from './NoteTasksWidgetPreview';
import { PriorityQuadrantWidgetPreview } from './PriorityQuadrantWidgetPreview';
import { QuickCaptureWidgetPreview, QuickCreateWidgetPreview, WeeklyDoneWidgetPreview } from './QuickWidgetPreviews';
import { RecentWidgetPreview } from './RecentWidgetPreview';
import type { WidgetSize } from './WidgetPreviewFrame';

export interface WidgetGalleryEntry {
  readonly title: string;
  readonly description: string;
  /** The usual one first. */
  readonly sizes: readonly [WidgetSize, ...WidgetSize[]];
  readonly render: (size: WidgetSize) => ComponentChild;
}

/** The widgets that a phone offers, in the shown language. */
export function widgetGalleryEntries(): readonly WidgetGalleryEntry[] {
  const t = allTexts.value;
  return [
    {
      title: t.countdownTitle,
      description: t.countdownWidgetDescription,
      sizes: ['medium', 'small', 'large'],
      render: (size) => <CountdownWidgetPreview size={size} />,
    },
    {
      title: t.noteTasks,
      description: t.widgetNoteTodosDescription,
      sizes: ['medium', 'large'],
      render: (size) => <NoteTasksWidgetPreview size={size} />,
    },
    {
      title: t.widgetPriorityQuadrantTitle,
      description: t.widgetPriorityQuadrantDescription,
      sizes: ['medium', 'small', 'large'],
      render: (size) => <PriorityQuadrantWidgetPreview size={size} />,
    },
    {
      title: t.widgetRecentNotesTitle,
      description: t.widgetRecentNotesDescription,
      sizes: ['medium', 'large'],
      render: () => <RecentWidgetPreview kind="notes" />,
    },
    {
      title: t.recentChats,
      description: t.widgetRecentChatsDescription,
      sizes: ['medium', 'large'],
      render: () => <RecentWidgetPreview kind="chats" />,
    },
    {
      title: t.widgetQuickCaptureTitle,
      description: t.widgetQuickCaptureDescription,
      sizes: ['small'],
      render: () => <QuickCaptureWidgetPreview />,
    },
    {
      title: t.doneThisWeek,
      description: t.widgetWeeklyStatsDescription,
      sizes: ['small'],
      render: () => <WeeklyDoneWidgetPreview />,
    },
    {
      title: t.widgetQuickCreateTitle,
      description: t.widgetQuickCreateDescription,
      sizes: ['medium'],
      render: () => <QuickCreateWidgetPreview />,
    },
  ];
}
