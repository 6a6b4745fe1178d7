import { computed } from '@preact/signals';
import { openSync, syncStandstill } from '#features/cards/sync';
import { wantsHostLogin } from '#features/host_login';
import { formatDate } from '#l10n';
import { allTexts } from '#l10n/later';
import { showUnaskedMessage } from '#ui_kit';
import { untilTellable } from './untilTellable';
import { wasToldToday } from './wasToldToday';
import type { RemindingServices } from './withReminders';

const toldKey = 'cards_webdav_sync_last_error_told_micros_v1';

/** Once a day, as long as the notes are on this device alone because no run of synchronisation goes well any more. */
export async function tellSyncStandstill(services: RemindingServices, signal: AbortSignal): Promise<void> {
  const { sync, preferences, clock } = services;
  const standstill = computed(() => {
    const hasJustFailed = sync.isOn && sync.progress.value.stage === 'failed'; // What went wrong before may be mended.
    const isToldElsewhere = wantsHostLogin(sync.status.lastError);
    return hasJustFailed && !wasToldToday(services, toldKey) && !isToldElsewhere
      ? syncStandstill(sync, clock.now())
      : null;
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
