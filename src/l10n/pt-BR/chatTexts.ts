import type { Texts } from '#l10n';

export const chatTexts: Partial<Texts> = {
  searchChatHistory: 'Buscar histórico de conversa',
  messageSender: 'Remetente',
};
