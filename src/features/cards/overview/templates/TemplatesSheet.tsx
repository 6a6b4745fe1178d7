import './TemplatesSheet.css';
import icon from 'icon:ic:outline-fact-check';
import { useSignal } from '@preact/signals';
import type { CardTemplate, CardThread } from '#features/cards/core';
import { texts } from '#l10n';
import {
  EmptyState,
  GroupedExpandableNote,
  GroupedInfoButton,
  hapticImpactIfEnabled,
  type OpenPage,
  Sheet,
} from '#ui_kit';
import { useListGestures } from '#ui_kit/lists';
import { TemplateSummaryCard } from './TemplateSummaryCard';
import type { TemplatesModel } from './TemplatesModel';

interface TemplatesSheetProps {
  readonly model: TemplatesModel;
  readonly page: OpenPage<CardThread>;
}

/** The templates: a tap makes a card, holding one offers to delete it. */
export function TemplatesSheet({ model, page }: TemplatesSheetProps) {
  const isHintShown = useSignal(false);
  const t = texts.value;
  const templates = model.templates.value;
  const askToDelete = (id: string) => {
    const template = templates.find((one) => one.id === id);
    if (template) void model.delete(template);
  };
  const list = useListGestures<HTMLUListElement>({
    onHoldStart: hapticImpactIfEnabled,
    onHold: askToDelete,
    onMenu: askToDelete,
  });
  const use = async (template: CardTemplate) => {
    const thread = await model.createCard(template);
    if (thread) page.close(thread);
  };
  return (
    <Sheet
      title={t.templates}
      action={
        <>
          {templates.length > 0 && <span class="templates-sheet-count">{templates.length}</span>}
          <GroupedInfoButton
            subject={t.templates}
            isActive={isHintShown.value}
            onPress={() => {
              isHintShown.value = !isHintShown.value;
            }}
          />
        </>
      }
      onClose={() => page.close()}
    >
      <GroupedExpandableNote text={t.templatesExplanation} isExpanded={isHintShown.value} />
      {!templates.length && <EmptyState icon={icon} title={t.noTemplatesYet} message={t.saveTemplateFromNoteFirst} />}
      <ul ref={list} class="templates-sheet-list" aria-label={t.templates}>
        {templates.map((template) => (
          <li key={template.id} data-row={template.id}>
            <TemplateSummaryCard template={template} files={model.services.files} onPress={() => void use(template)} />
          </li>
        ))}
      </ul>
    </Sheet>
  );
}
