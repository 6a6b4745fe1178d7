import type { Texts } from '#l10n';

export const sampleTexts: Partial<Texts> = {
  sampleChatReply: 'Claro! Vemo-nos no sábado às 9.',
  guideStepSwipeLeft: '1. Deslize um cartão para a esquerda na página Notas para arquivar, fixar ou eliminar',
  guideSkip: 'Ignorar',
  guideNext: 'Seguinte',
  sampleChatHiking: 'Que tal uma caminhada no fim de semana?',
  welcomeNotesText: 'Notas, tarefas e ideias, tudo num só mural.',
  welcomeNestText: 'Tudo o que escreve fica neste dispositivo. Sem conta.',
  templateBusinessLaptop: 'Portátil / carregador / rato',
  templateBusinessPhone: 'Telemóvel / carregador / bateria externa',
  sampleTipMixAndMatch: 'Grupos, prioridades e ideias: combine à sua maneira.',
};
