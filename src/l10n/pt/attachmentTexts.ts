import type { Texts } from '#l10n';
import { pluralIn } from '#l10n/plural';

const plural = pluralIn('pt');

export const attachmentTexts: Partial<Texts> = {
  saveToFiles: 'Guardar em Ficheiros',
  fileNotDownloaded: 'O ficheiro não foi descarregado',
  cameraOpening: 'A abrir a câmara',
  cameraSwitch: 'Trocar câmara',
  cameraGrid: 'Grelha',
  cameraRetake: 'Repetir',
  cameraMakingSticker: 'A criar autocolante',
  attachmentLink: 'Ligação',
  attachmentsCount: (count) => plural(count, { zero: '0 anexos', one: '1 anexo', other: `${count} anexos` }),
  attachmentImage: 'Imagem',
};
