import type { Texts } from '#l10n';

export const appearanceTexts: Partial<Texts> = {
  customFont: '自定义字体',
  attachmentEntry: '附件入口位置',
  toolbarTopShortcutsTitle: '顶部快捷操作',
  toolbarShortcutOne: '快捷 1',
  toolbarShortcutTwo: '快捷 2',
  attachmentEntryHidden: '隐藏',
  attachmentButtonSizeTitle: '悬浮按钮大小',
  overviewLayoutWide: '横向卡片',
  fontSystem: '系统内置',
  paletteChestnut: '栗橘',
  paletteAuroraGlass: '极光',
  paletteCopperCyan: '铜青',
};
