import type { Clock, Preferences } from '#platform';
import type { CardsDatabase } from '../database/CardsDatabase';
import type { CardTemplate } from '../records/CardTemplate';
import type { CardThread } from '../records/CardThread';
import { CardTodoGroup } from '../records/CardTodoGroup';
import type { CardsWriter } from './CardsWriter';
import { builtinTemplateIds, hiddenBuiltinTemplate } from './checklistTemplates';
import { newCardMessage } from './newCardMessage';
import { newCardThread } from './newCardThread';

/** What the user can do with checklist templates. */
export class CardTemplates {
  constructor(
    private readonly database: CardsDatabase,
    private readonly writer: CardsWriter,
    private readonly preferences: Preferences,
    private readonly clock: Clock,
  ) {}

  save(template: CardTemplate): void {
    this.writer.commit((now) => this.writer.saveTemplate(template, now));
  }

  /** A built-in template is only hidden, on all of the user's devices. */
  delete(id: string): void {
    this.writer.commit((now) => {
      if (!builtinTemplateIds.has(id)) return this.writer.deleteTemplate(id, now);
      const marker = hiddenBuiltinTemplate(id);
      const isHidden = this.database.loadCardTemplates().some((template) => template.id === marker.id);
      if (!isHidden) this.writer.saveTemplate(marker, now);
    });
  }

  createThread(template: CardTemplate): CardThread {
    return this.writer.commit((now) => {
      const blank = newCardThread(this.preferences, this.database, this.clock);
      const thread = threadFromTemplate(blank, template);
      this.writer.addThread(thread);
      for (const message of messagesFromTemplate(blank, template)) this.writer.addMessage(message, now);
      this.writer.refreshThread(thread.id);
      return this.database.loadThread(thread.id) ?? thread;
    });
  }
}

function threadFromTemplate(blank: CardThread, template: CardTemplate): CardThread {
  const hasBackground = Boolean(
    template.stickyBackgroundIllustrationKey?.trim() || template.stickyBackgroundImagePath?.trim(),
  );
  const iconKey = template.stickyIconKey?.trim() || blank.stickySettings.iconKey;
  return {
    ...blank,
    title: template.name,
    // Without a background, "no colour" means that the template has no say.
    colorValue: (hasBackground ? template.colorValue : template.colorValue || null) ?? blank.colorValue,
    templateId: template.id,
    chatSettings: {
      ...blank.chatSettings,
      todoGroups: CardTodoGroup.sorted(template.groups),
      leadingIconKey: iconKey,
      ...(hasBackground && {
        stickyBackgroundIllustrationKey: template.stickyBackgroundIllustrationKey,
        stickyBackgroundIllustrationOpacity: template.stickyBackgroundIllustrationOpacity,
        stickyBackgroundImagePath: template.stickyBackgroundImagePath,
        stickyBackgroundImageOpacity: template.stickyBackgroundImageOpacity,
      }),
    },
    stickySettings: { iconKey },
  };
}

function messagesFromTemplate({ id: threadId, createdAt }: CardThread, template: CardTemplate) {
  const groupIds = new Set(template.groups.map((group) => group.id));
  return template.items.flatMap((text, position) => {
    const content = text.trim();
    if (!content) return [];
    const groupId = template.itemGroupIds[position]?.trim();
    const fields = {
      threadId,
      type: 'todo',
      content,
      priority: template.itemPriorities[position] ?? 'none',
      groupId: groupId && groupIds.has(groupId) ? groupId : null,
    } as const;
    return [newCardMessage(fields, { ...createdAt, micros: createdAt.micros + position * 1000 })];
  });
}
