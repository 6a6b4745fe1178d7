import type { Texts } from '#l10n';

export const appearanceTexts: Partial<Texts> = {
  customFont: '自訂字體',
  attachmentEntry: '附件入口位置',
  toolbarTopShortcutsTitle: '頂部快捷操作',
  toolbarShortcutOne: '快捷 1',
  toolbarShortcutTwo: '快捷 2',
  attachmentEntryHidden: '隱藏',
  attachmentButtonSizeTitle: '懸浮按鈕大小',
  overviewLayoutWide: '橫向卡片',
  fontSystem: '系統內置',
  paletteAuroraGlass: '極光',
  paletteCopperCyan: '銅青',
};
