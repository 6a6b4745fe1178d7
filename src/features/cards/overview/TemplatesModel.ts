import { computed, signal } from '@preact/signals';
import { type CardTemplate, type CardThread, visibleChecklistTemplates } from '#features/cards/core';
import { texts } from '#l10n';
import { errorText } from '#platform';
import { confirmDestructiveAction, showTransientMessage } from '#ui_kit';
import { attempt } from './attempt';
import type { CardsOverviewServices } from './CardsOverviewState';

/** The checklist templates that a new card can start from. */
export class TemplatesModel {
  private readonly stored = signal<readonly CardTemplate[]>([]);
  readonly templates = computed(() => visibleChecklistTemplates(this.stored.value, texts.value));
  private isCreating = false;

  constructor(readonly services: CardsOverviewServices) {}

  async load(): Promise<void> {
    try {
      this.stored.value = await this.services.cards.loadTemplates();
    } catch (error) {
      showTransientMessage(errorText(error));
    }
  }

  /** Null when it failed, or when another tap is making a card already. */
  async createCard(template: CardTemplate): Promise<CardThread | null> {
    if (this.isCreating) return null;
    this.isCreating = true;
    const card = this.services.cards.createThreadFromTemplate(template);
    const isCreated = await attempt(card);
    this.isCreating = false;
    return isCreated ? card : null;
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
