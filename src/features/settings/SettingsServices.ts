import type { SyncState } from '#features/cards/sync';
import type { AppLocaleController } from '#l10n';
import type { Clock, PickFile, Preferences } from '#platform';
import type { Navigator } from '#ui_kit';
import type { AddButtonSettings } from './AddButtonSettings';
import type { AppearanceSettings } from './AppearanceSettings';
import type { FontSettings } from './FontSettings';
import type { GlassSettings } from './GlassSettings';
import type { InteractionSettings } from './InteractionSettings';

/** What the settings pages show and change. */
export interface SettingsServices {
  readonly navigator: Navigator;
  readonly preferences: Preferences;
  readonly appearance: AppearanceSettings;
  readonly fonts: FontSettings;
  readonly glass: GlassSettings;
  readonly interaction: InteractionSettings;
  readonly addButton: AddButtonSettings;
  readonly locale: AppLocaleController;
  readonly pickFile: PickFile;
  readonly sync: SyncState;
  readonly clock: Clock;
}
