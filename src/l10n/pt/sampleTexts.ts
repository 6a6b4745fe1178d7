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
  guideStepAutoSave: '6. As alterações são guardadas automaticamente ao sair da nota',
  guideStepMenu: '2. No topo à direita, em ···: arquivo, pesquisa, lixo e modelos',
  guideStepLayouts: '3. Com o ícone ▦ no topo, alterne entre colunas, cartões e lista',
  guideAttachmentsAdd: 'Toque no ícone de multimédia na barra inferior da nota para adicionar fotografias ou vídeos.',
  guideAttachmentsLongPress: 'Mantenha premida uma imagem para a guardar, partilhar ou citar.',
  guideAttachmentsSwipe: 'Deslize para ver vários anexos; a pré-visualização do topo pode ser recolhida.',
  guideAttachmentsOpen: 'Toque num anexo para o ver em ecrã inteiro. Em breve haverá mais tipos.',
  guideStepLongPressText: '4. Mantenha premido o texto de uma tarefa para o copiar ou citar',
  sampleAttachmentDesk: 'A minha secretária',
  sampleAttachmentMap: 'Mapa e bilhete',
  guideBackgroundsPalette: 'Toque na paleta ao fundo da nota e experimente cores, ilustrações ou um fundo seu.',
  guideBackgroundsTemplate: 'Gostou do resultado? Guarde como modelo em ···, no topo à direita.',
  whatsNewFonts: 'Escolha um dos tipos de letra incluídos ou importe o seu.',
  whatsNewAttachments: 'Adicione fotografias e vídeos às notas e veja-os em ecrã inteiro.',
  whatsNewBackgrounds:
    'As notas podem ter ilustrações ou imagens suas de fundo, com a intensidade que quiser; as conversas têm ilustrações próprias.',
  whatsNewSchedule:
    'A agenda mostra as tarefas em atraso: filtre, adie ou ignore uma vez. O ícone da aplicação mostra quantas são.',
  whatsNewGroups: 'Agora pode eliminar grupos e dar nome às tarefas sem grupo.',
};
