import type { AppFontFamily } from './AppFontFamily';

/** A font that the app can fetch when the user wants it. */
export interface RecommendedFont extends AppFontFamily {
  readonly fileName: string;
  readonly family: string;
  /** Its name for readers of Chinese, for whom these fonts are made. */
  readonly localName: string;
  readonly description: 'fontCleanSans' | 'fontEditorialSerif' | 'fontAlignedMono';
  readonly downloadSize: string;
}

export const recommendedFonts: readonly RecommendedFont[] = [
  {
    id: 'wenyuan_rounded_sc',
    family: 'CorvelinWenYuanRoundedSC',
    displayName: 'WenYuan Rounded SC',
    localName: '文源圆体',
    description: 'fontCleanSans',
    downloadSize: '18.7 MB',
    fileName: 'WenYuanRoundedSCVF.otf',
  },
  {
    id: 'noto_serif_cjk_sc',
    family: 'CorvelinNotoSerifCJKSC',
    displayName: 'Noto Serif SC',
    localName: '思源宋体',
    description: 'fontEditorialSerif',
    downloadSize: '23.4 MB',
    fileName: 'NotoSerifCJKsc-Regular.otf',
  },
  {
    id: 'lxgw_wenkai_mono',
    family: 'CorvelinLXGWWenKaiMono',
    displayName: 'LXGW WenKai Mono',
    localName: '文楷等宽',
    description: 'fontAlignedMono',
    downloadSize: '23.6 MB',
    fileName: 'LXGWWenKaiMono-Regular.ttf',
  },
];
