import { shownLocale } from '#l10n';
import { englishSample } from './englishSample';
import { japaneseSample } from './japaneseSample';
import { koreanSample } from './koreanSample';
import { simplifiedChineseSample } from './simplifiedChineseSample';
import { traditionalChineseSample } from './traditionalChineseSample';

/** What the pictures of widgets show, the same for every user, and how a phone gets a real one. */
export interface WidgetSample {
  /** What is counted down to, and about when that is. */
  readonly countdowns: readonly (readonly [string, string])[];
  readonly todos: readonly string[];
  /** From the highest priority. */
  readonly todosByPriority: readonly (readonly string[])[];
  readonly notes: readonly (readonly [string, string])[];
  readonly openCount: (count: number) => string;
  readonly todosDone: string;
  readonly quickCapture: readonly [string, string, string];
  readonly newNote: string;
  readonly newChat: string;
  readonly addingSteps: readonly string[];
}

/** Users of other languages see the English one. */
export function widgetSample(): WidgetSample {
  switch (shownLocale.value) {
    case 'zh-Hans':
      return simplifiedChineseSample;
    case 'zh-Hant':
      return traditionalChineseSample;
    case 'ja':
      return japaneseSample;
    case 'ko':
      return koreanSample;
    default:
      return englishSample;
  }
}
