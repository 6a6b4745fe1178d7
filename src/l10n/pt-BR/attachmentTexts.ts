import type { Texts } from '#l10n';
import { pluralIn } from '#l10n/plural';

const plural = pluralIn('pt-BR');

export const attachmentTexts: Partial<Texts> = {
  saveToFiles: 'Salvar em Arquivos',
  fileNotDownloaded: 'O arquivo não foi baixado',
  cameraOpening: 'Abrindo câmera',
  cameraSwitch: 'Alternar câmera',
  cameraGrid: 'Grade',
  cameraRetake: 'Refazer',
  cameraMakingSticker: 'Criando sticker',
  attachmentLink: 'Link',
  attachmentsCount: (count) => plural(count, { zero: '0 anexos', one: '1 anexo', other: `${count} anexos` }),
  attachmentImage: 'Imagem',
};
