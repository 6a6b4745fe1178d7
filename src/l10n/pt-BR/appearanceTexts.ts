import type { Texts } from '#l10n';

export const appearanceTexts: Partial<Texts> = {
  glassStandard: 'Padrão',
  glassClear: 'Transparente',
  fontDeviceFont: 'Fonte do dispositivo',
  fontDownload: 'Baixar',
  fontDownloading: 'Baixando',
};
