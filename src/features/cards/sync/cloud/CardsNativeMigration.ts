/*
 * Decides which backend a device uses and moves it to records step by step. `resolve` queues one
 * pass after another; a pass leaves the drive first, then stays, switches or starts `move`, which
 * takes in the documents, publishes the records and completes. Each step saves its phase in the
 * preferences, so a broken move goes on from there. A change of account starts it all over, and
 * the old documents are deleted once a delay has passed.
 */
import type { CardsExchange } from '#features/cards/core';
import { type Clock, dayMillis, errorText, type Preferences, type Time } from '#platform';
import { CardsSyncV2Format } from '../folder/CardsSyncV2Format';
import { readFormat } from '../folder/SyncFolder';
import { cloudPauseMillis } from '../remote/cloudFailure';
import type { SyncRoute } from '../remote/SyncRoute';
import { type CardsSyncBackend, CardsSyncSettings } from '../settings/CardsSyncSettings';
import type { CardsSyncSettingsStore } from '../settings/CardsSyncSettingsStore';
import type { CardsChannelRemote } from './CardsChannelRemote';
import type { CardsCloudKitNativeBridge } from './CardsCloudKitNativeBridge';
import { CardsNativeMigrationProgress } from './CardsNativeMigrationProgress';
import type { DriveUpgrade } from './DriveUpgrade';
import { deleteLegacyDocuments } from './deleteLegacyDocuments';

const cleanupDelayMillis = 90 * dayMillis;

interface MigrationServices {
  readonly preferences: Preferences;
  readonly settings: CardsSyncSettingsStore;
  readonly clock: Clock;
  readonly exchange: CardsExchange;
  readonly bridge: CardsCloudKitNativeBridge;
  readonly documents: CardsChannelRemote;
  readonly drive: DriveUpgrade;
  readonly openRoute: (settings: CardsSyncSettings) => SyncRoute;
  /** Gives whether other devices were there. */
  readonly takeOver: (settings: CardsSyncSettings) => Promise<boolean>;
}

/** Moves a device on from files in the platform's cloud to records, once for each account. */
export class CardsNativeMigration {
  /**
   * The end of the queue of passes. It does not reject, so a new pass can be chained to it at any
   * time.
   */
  private latest: Promise<unknown> = Promise.resolve();

  constructor(private readonly services: MigrationServices) {
    // Whoever starts the app anew wants to see it work.
    const progress = this.progress;
    // The failure count stays, so a further failure counts on from it.
    if (progress.retryAfter && progress.phase !== 'completed') this.save({ retryAfter: null });
  }

  /** The settings to use; null when that needs a cycle, in which nothing else is under way. */
  resolve(settings: CardsSyncSettings, isCycle: boolean): Promise<CardsSyncSettings | null> {
    // Passes must not overlap, as each reads the stored progress and then writes it.
    const pass = this.latest.then(() => this.pass(settings, isCycle));
    // The caller still gets the error through `pass`; here it is dropped so that the next pass
    // runs all the same.
    this.latest = pass.catch(() => {});
    return pass;
  }

  /** This account's records are the ones to use from now on. */
  async complete(): Promise<void> {
    const accountId = await this.services.bridge.readAccountId();
    this.save({
      phase: 'completed',
      accountId: accountId ?? this.progress.accountId,
      failureCount: 0,
      retryAfter: null,
      legacyCleanupGraceUntil: this.timeIn(cleanupDelayMillis),
      legacyCleanupCompleted: false,
    });
  }

  private async pass(stored: CardsSyncSettings, isCycle: boolean): Promise<CardsSyncSettings | null> {
    const { bridge, drive, settings: store } = this.services;
    if (stored.backend === 'iCloud') {
      if (!isCycle) return stored;
      // After a successful leave `stored` still names the drive, which is why the steps below turn
      // `iCloud` into `cloudKit`.
      if (!(await drive.leave(stored))) return stored;
    }
    await this.cleanUpIfDue();
    const { phase, accountId: known } = this.progress;
    if (!(await bridge.isAvailable())) {
      const lastWarning = 'iCloud native sync is not available on this device';
      if (phase === 'completed' || stored.backend === 'cloudKitNative') store.updateStatus({ lastWarning });
      // Without records the device works on where it was, or with documents if it has just left
      // the drive.
      return this.using(stored, stored.backend === 'iCloud' ? 'cloudKit' : stored.backend);
    }
    const accountId = await bridge.readAccountId();
    // Both ids must be known: with `anna` stored, `ben` is another account, but null is just a
    // sign-out and changes nothing.
    const isOther = accountId !== null && known !== null && accountId !== known;
    if (phase === 'completed' && !isOther) {
      // A move may have been completed without an id; the first one seen later is then taken as
      // its account.
      if (accountId && !known) this.save({ accountId });
      return this.using(stored, 'cloudKitNative');
    }
    // Moving touches everything, so outside a cycle the caller gets null and nothing has been
    // started.
    if (!isCycle) return null;
    if (isOther) this.beginAnew();
    // The documents are saved as the backend before the move, so a device whose move fails has a
    // place to sync with meanwhile.
    return this.move(await this.using(stored, 'cloudKit'), accountId);
  }

  /** Nothing of one account may reach another, and the other needs all that is here. */
  private beginAnew(): void {
    // The exchange has to forget what others have before publishing, or notes the first account
    // holds would count as sent.
    this.services.exchange.forgetOthers();
    this.save(CardsNativeMigrationProgress.none);
  }

  /**
   * Gives the settings for records when the move succeeds, and the given ones while it has to wait
   * or has failed on a device that shares through documents.
   */
  private async move(settings: CardsSyncSettings, accountId: string | null): Promise<CardsSyncSettings> {
    const { clock, settings: store } = this.services;
    const { retryAfter, startedAt, accountId: known } = this.progress;
    if (retryAfter && clock.now().micros < retryAfter.micros) return settings;
    try {
      // A second try keeps the time of the first start, and a sign-out in between does not erase
      // the account.
      this.save({ accountId: accountId ?? known, startedAt: startedAt ?? clock.now() });
      await this.takeOverDocuments(settings);
      await this.publish(settings);
      // Completing comes before the settings are saved. Should that save fail, the next pass finds
      // the phase completed and makes up for it.
      await this.complete();
      return await this.using(settings, 'cloudKitNative');
    } catch (error) {
      // Where the device shares its notes through documents already, it goes on doing so.
      if (!this.services.openRoute(settings).isJoined) throw error;
      // The progress is read again because finished steps set the count to 0: after two failures,
      // a pull that succeeds and a publish that fails give 1, not 3.
      const failureCount = this.progress.failureCount + 1;
      this.save({ failureCount, retryAfter: this.timeIn(cloudPauseMillis(errorText(error), failureCount)) });
      store.updateStatus({ lastWarning: errorText(error) });
      return settings;
    }
  }

  private async takeOverDocuments(settings: CardsSyncSettings): Promise<void> {
    const { documents, takeOver } = this.services;
    // Later phases have this step behind them. One that stopped at `pulling_legacy` pulls again
    // from the start.
    if (!['not_started', 'pulling_legacy'].includes(this.progress.phase)) return;
    this.save({ phase: 'pulling_legacy' });
    // Who moved on before has told the others all that was there.
    if ((await documents.isAvailable()) && !(await hasMoved(documents))) await takeOver(settings);
    this.save({ phase: 'pulled_legacy', failureCount: 0 });
  }

  private async publish(settings: CardsSyncSettings): Promise<void> {
    const { clock, documents, exchange, openRoute } = this.services;
    // From `native_committed` on the records are in the cloud, and just the sign for the other
    // devices may be lacking.
    if (this.progress.phase !== 'native_committed') {
      this.save({ phase: 'publishing_native' });
      const records = openRoute(CardsSyncSettings.inCloud(settings, 'cloudKitNative'));
      // The route has to begin before it can send. Nothing is pulled, as this run serves to
      // publish what the device holds.
      await records.begin({ reason: 'migration', pushes: true, pulls: false, readsAllHeads: false });
      await records.send();
      // Saved before the format is written, so a failure there does not send the records again.
      this.save({ phase: 'native_committed', failureCount: 0 });
    }
    if (!(await documents.isAvailable())) return;
    // Devices that still use the documents find out by it.
    const format = CardsSyncV2Format.create(clock.nowMicros(), `device-${exchange.deviceId}`);
    await documents.makeFolder('heads');
    // The 3 must follow the spread to replace the version that `create` gives; `hasMoved` looks
    // for a version above 2.
    const text = JSON.stringify({ ...format, protocolVersion: 3 });
    await documents.write('format.json', new TextEncoder().encode(text));
  }

  /**
   * Deletes the old documents once the delay since completion is over, and does nothing in another
   * phase or when it is done already.
   */
  private async cleanUpIfDue(): Promise<void> {
    const { clock, documents, settings } = this.services;
    const { phase, legacyCleanupCompleted, legacyCleanupGraceUntil: until } = this.progress;
    if (phase !== 'completed' || legacyCleanupCompleted || !until || clock.now().micros < until.micros) return;
    try {
      if (await documents.isAvailable()) await deleteLegacyDocuments(documents);
      this.save({ legacyCleanupCompleted: true });
    } catch (error) {
      // The cleanup stays open and is tried again in a later pass. A warning is enough, since the
      // records work without it.
      settings.updateStatus({ lastWarning: errorText(error) });
    }
  }

  /**
   * Saves only when the backend changes, and then gives the settings as the store returns them.
   */
  private async using(settings: CardsSyncSettings, backend: CardsSyncBackend): Promise<CardsSyncSettings> {
    if (settings.backend === backend) return settings;
    return this.services.settings.save(CardsSyncSettings.inCloud(settings, backend));
  }

  /**
   * Loaded from the preferences at each use, so the steps see what earlier ones saved; a value
   * taken out before a save may be stale.
   */
  private get progress(): CardsNativeMigrationProgress {
    return CardsNativeMigrationProgress.load(this.services.preferences);
  }

  /**
   * Merges the changes into the stored progress, so fields that are not named keep their values.
   */
  private save(changes: Partial<CardsNativeMigrationProgress>): void {
    CardsNativeMigrationProgress.save(this.services.preferences, { ...this.progress, ...changes });
  }

  private timeIn(millis: number): Time {
    // Times are in microseconds: 90 days are 7,776,000,000 milliseconds, and a thousand times that
    // is added to now.
    return { micros: this.services.clock.now().micros + millis * 1000, isUtc: false };
  }
}

/** To records, as the first device that did so has written there. */
export async function hasMoved(documents: CardsChannelRemote): Promise<boolean> {
  // A missing format file counts as version 0, so an empty place has not moved. Version 2 gives
  // false and 3 gives true.
  return ((await readFormat(documents))?.protocolVersion ?? 0) > 2;
}
