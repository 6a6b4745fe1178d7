import type { CardMessage, FilledCard } from '#features/cards/core';
import type { Texts } from '#l10n';
import { starterGuideTextsFor } from '#l10n/starter';

type Item = Partial<CardMessage>;
type Priority = NonNullable<Item['priority']>;

/**
 * The first cards of a new user. They show what the app can do and speak of nothing that it cannot do yet. The
 * guide is only there in some languages; `guideTexts` are in the one that it takes for `locale`.
 */
export function starterCards(texts: Texts, guideTexts: Texts, locale: string): readonly FilledCard[] {
  const guide = starterGuideTextsFor(locale);
  return [
    {
      title: guideTexts.guideGettingStarted,
      colorValue: 1,
      items: numbered([guideTexts.guideStepTapToCheck, guide.todoTipAddBelow, guide.todoTipAutoSave]).map((content) =>
        todo(content),
      ),
    },
    {
      title: guideTexts.guideTipsAndTricks,
      colorValue: 3,
      items: numbered([
        guideTexts.guideStepSwipeLeft,
        guide.overviewTipMenu,
        guide.overviewTipLayouts,
        guideTexts.guideStepLongPressMultiSelect,
        guideTexts.guideStepDragToReorder,
        guideTexts.guideStepRenameCard,
      ]).map((content) => ({ content })),
    },
    showcaseCard(texts),
  ];
}

function showcaseCard(texts: Texts): FilledCard {
  return {
    title: texts.guideFeatureShowcase,
    colorValue: 5,
    chatSettings: {
      todoGroups: [
        { id: 'work', name: texts.sampleGroupWork, sortIndex: 1000, colorIndex: 1 },
        { id: 'life', name: texts.sampleGroupLife, sortIndex: 2000, colorIndex: 2 },
      ],
    },
    items: [
      todo(texts.sampleTodoSubmitReimbursement, 'high', 'work'),
      todo(texts.sampleTodoPrintDocuments, 'medium', 'work'),
      todo(texts.sampleTodoRestockOfficeSupplies, 'low', 'work'),
      todo(texts.sampleTodoBookDentist, 'high', 'life'),
      todo(texts.sampleTodoTryNewRecipe, 'medium', 'life'),
      todo(texts.sampleTodoOrganizeBookshelf, 'low', 'life'),
      { content: texts.sampleTipIdeasForThoughts },
    ],
  };
}

function todo(content: string, priority: Priority = 'none', groupId: string | null = null): Item {
  return { type: 'todo', content, priority, groupId };
}

/** The texts carry numbers of a list that had more steps. */
function numbered(steps: readonly string[]): readonly string[] {
  return steps.map((step, index) => step.replace(/^\d+/, String(index + 1)));
}
