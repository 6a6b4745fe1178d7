import type { Texts } from '#l10n';

export const chatTexts: Partial<Texts> = {
  searchChatHistory: 'Pesquisar histórico de conversa',
  messageSender: 'Remetente',
};
