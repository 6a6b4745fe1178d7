import type { AppLockGate } from '#features/app_lock';
import type { BackupViewServices } from '#features/cards/backup';
import type { SyncState } from '#features/cards/sync';
import type { WidgetGalleryServices } from '#features/home_widgets/gallery';
import type { AppLocaleController } from '#l10n';
import type { AddButtonSettings } from './AddButtonSettings';
import type { AppearanceSettings } from './AppearanceSettings';
import type { FontSettings } from './FontSettings';
import type { GlassSettings } from './GlassSettings';
import type { InteractionSettings } from './InteractionSettings';
import type { SupportServices } from './support/SupportServices';
import type { UpdateServices } from './updates/UpdateServices';

/** What the settings pages show and change. */
export interface SettingsServices extends BackupViewServices, SupportServices, UpdateServices, WidgetGalleryServices {
  readonly appLock: AppLockGate;
  readonly appearance: AppearanceSettings;
  readonly fonts: FontSettings;
  readonly glass: GlassSettings;
  readonly interaction: InteractionSettings;
  readonly addButton: AddButtonSettings;
  readonly locale: AppLocaleController;
  readonly sync: SyncState;
}
