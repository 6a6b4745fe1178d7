import { computed, signal } from '@preact/signals';
import { type CardTemplate, type CardThread, visibleChecklistTemplates } from '#features/cards/core';
import { texts } from '#l10n';
import { errorText } from '#platform';
import { confirmDestructiveAction, OneAtATime, showTransientMessage } from '#ui_kit';
import { attempt } from '../state/attempt';
import type { CardsOverviewServices } from '../state/CardsOverviewState';

/** The checklist templates that a new card can start from. */
export class TemplatesModel {
  private readonly stored = signal<readonly CardTemplate[]>([]);
  readonly templates = computed(() => visibleChecklistTemplates(this.stored.value, texts.value));
  private readonly creating = new OneAtATime();

  constructor(readonly services: CardsOverviewServices) {}

  async load(): Promise<void> {
    try {
      this.stored.value = await this.services.cards.loadTemplates();
    } catch (error) {
      showTransientMessage(errorText(error));
    }
  }

  createCard(template: CardTemplate): Promise<CardThread | undefined> {
    return this.creating.run(() => this.services.cards.createThreadFromTemplate(template));
  }

  async delete(template: CardTemplate): Promise<void> {
    const t = texts.value;
    const isSure = await confirmDestructiveAction(this.services.navigator, {
      title: t.deleteTemplateConfirm(template.name),
      message: t.thisActionCannotBeUndone,
      confirmLabel: t.commonDelete,
    });
    if (!isSure) return;
    await attempt(this.services.cards.deleteTemplate(template.id));
    await this.load();
  }
}
