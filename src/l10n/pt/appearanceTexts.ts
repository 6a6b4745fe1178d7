import type { Texts } from '#l10n';

export const appearanceTexts: Partial<Texts> = {
  fonts: 'Tipos de letra',
  switchedToFont: (font) => `Tipo de letra alterado para ${font}`,
  couldNotOpenFontWebsite: 'Não foi possível abrir o site de tipos de letra',
  waiting: 'A aguardar',
  customFont: 'Tipo de letra personalizado',
  newNoteColor: 'Cor das notas novas',
  toolbarDefaultAttachmentPreview: 'Pré-visualização inicial dos anexos',
  fontRecommended: 'Tipos de letra recomendados',
  fontDownloadSiteHint: 'Abra um site de tipos de letra e descarregue um ficheiro .ttf ou .otf',
  fontWebsite: 'Site de tipos de letra',
  fontImportFailed: 'Não foi possível importar o tipo de letra. Verifique o formato e tente novamente.',
  fontDownloadFailed: 'Não foi possível descarregar o tipo de letra. Tente mais tarde.',
  fontApplyFailed: 'Não foi possível aplicar este tipo de letra',
  fontDownloadAndUse: 'Descarregar e usar',
  fontDownloadAndApplyPrompt: (fontName, downloadSize) =>
    `Descarregar ${fontName} (${downloadSize}) e aplicar de imediato. O ficheiro fica neste dispositivo.`,
  glassStandard: 'Padrão',
  glassClear: 'Transparente',
  liquidGlassAvailabilityNote:
    'Só em versões do iOS e dispositivos compatíveis. Utiliza o vidro nativo na barra inferior e no botão de adicionar.',
  addButtonFloatingDescription: 'Um botão que pode arrastar para onde quiser. A posição fica guardada.',
  fontDeviceFontDescription: 'Utiliza o tipo de letra do dispositivo com a espessura original',
  fontDeviceFont: 'Tipo do dispositivo',
  fontImportFile: 'Importar ficheiro de tipo de letra',
  fontImportSupportedTypes: 'Aceita ficheiros .ttf, .otf, .ttc e .zip',
  fontDownloaded: 'Descarregado',
  fontDownload: 'Descarregar',
  fontDownloading: 'A descarregar',
  fontDownloadConfirmTitle: 'Descarregar o tipo de letra?',
};
