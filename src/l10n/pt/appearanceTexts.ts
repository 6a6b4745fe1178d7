import type { Texts } from '#l10n';

export const appearanceTexts: Partial<Texts> = {
  glassStandard: 'Padrão',
  glassClear: 'Transparente',
  fontDeviceFont: 'Tipo do dispositivo',
  fontDownload: 'Descarregar',
  fontDownloading: 'A descarregar',
};
