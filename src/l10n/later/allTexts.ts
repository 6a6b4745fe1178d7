import { computed, type ReadonlySignal } from '@preact/signals';
import { type ShownTexts, texts } from '#l10n';
import { englishLaterTexts } from '#l10n/en';

/** All texts of the shown language, for what loads after the first screen: some of the English ones come with it. */
export const allTexts: ReadonlySignal<ShownTexts> = computed(() => ({ ...englishLaterTexts, ...texts.value }));
