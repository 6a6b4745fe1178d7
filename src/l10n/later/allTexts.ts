import { computed, type ReadonlySignal } from '@preact/signals';
import { type Texts, texts } from '#l10n';
import { englishLaterTexts } from '#l10n/en';

/** All texts of the shown language, for what loads after the first screen: some of the English ones come with it. */
export const allTexts: ReadonlySignal<Texts> = computed(() => ({ ...englishLaterTexts, ...texts.value }));
