import { computed } from '@preact/signals';
import { openSync, syncStandstill } from '#features/cards/sync';
import { wantsHostLogin } from '#features/host_login';
import { formatDate } from '#l10n';
import { allTexts } from '#l10n/later';
import { dayMillis } from '#platform';
import { showUnaskedMessage } from '#ui_kit';
import type { ServiceLocator } from './ServiceLocator';
import { untilTellable } from './untilTellable';

const toldKey = 'cards_webdav_sync_last_error_told_micros_v1';
const pauseMicros = 1000 * dayMillis;

/** Once a day, as long as the notes are on this device alone because no run of synchronisation goes well any more. */
export async function tellSyncStandstill(services: ServiceLocator, signal: AbortSignal): Promise<void> {
  const { sync, preferences, clock } = services;
  const standstill = computed(() => {
    const hasJustFailed = sync.isOn && sync.progress.value.stage === 'failed'; // What went wrong before may be mended.
    const now = clock.now();
    const age = now.micros - (preferences.getInteger(toldKey) ?? 0);
    const wasToldToday = age >= 0 && age < pauseMicros;
    const isToldElsewhere = wantsHostLogin(sync.status.lastError);
    return hasJustFailed && !wasToldToday && !isToldElsewhere ? syncStandstill(sync, now) : null;
  });
  while (!signal.aborted) {
    const since = (await untilTellable(standstill, services, signal)) && standstill.value;
    if (!since) continue; // A run went well or is under way.
    preferences.setInteger(toldKey, clock.now().micros);
    const t = allTexts.value;
    const action = { label: t.viewAction, onPress: () => void openSync(services) };
    showUnaskedMessage(t.syncStandsStill(formatDate(since, 'MMMd')), action);
  }
}
