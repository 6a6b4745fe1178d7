import { formatTime, type Preferences, parseTime, type Time } from '#platform';

/** In the order in which a device passes them; each is stored by this text. */
const phases = [
  'not_started',
  'pulling_legacy',
  'pulled_legacy',
  'publishing_native',
  'native_committed',
  'completed',
] as const;

/** How far this device has come with records in the platform's cloud, for one account there. */
export interface CardsNativeMigrationProgress {
  readonly phase: (typeof phases)[number];
  readonly startedAt: Time | null;
  readonly retryAfter: Time | null;
  readonly failureCount: number;
  readonly accountId: string | null;
  /** From then on nobody needs the files that records have taken the place of. */
  readonly legacyCleanupGraceUntil: Time | null;
  readonly legacyCleanupCompleted: boolean;
}

const key = (name: string) => `cards_webdav_sync_cloudkit_native_${name}_v1`;
const timeKeys = {
  startedAt: key('started_at'),
  retryAfter: key('retry_after'),
  legacyCleanupGraceUntil: key('legacy_cleanup_grace_until'),
} as const;

export const CardsNativeMigrationProgress = {
  none: {
    phase: 'not_started',
    startedAt: null,
    retryAfter: null,
    failureCount: 0,
    accountId: null,
    legacyCleanupGraceUntil: null,
    legacyCleanupCompleted: false,
  } as CardsNativeMigrationProgress,

  load(preferences: Preferences): CardsNativeMigrationProgress {
    const time = (key: string) => parseTime(preferences.getText(key)?.trim() ?? '');
    const phase = preferences.getText(key('phase'));
    return {
      phase: phases.find((known) => known === phase) ?? 'not_started',
      startedAt: time(timeKeys.startedAt),
      retryAfter: time(timeKeys.retryAfter),
      failureCount: preferences.getInteger(key('failure_count')) ?? 0,
      accountId: preferences.getText(key('account_id'))?.trim() || null,
      legacyCleanupGraceUntil: time(timeKeys.legacyCleanupGraceUntil),
      legacyCleanupCompleted: preferences.getBoolean(key('legacy_cleanup_completed')) ?? false,
    };
  },

  save(preferences: Preferences, progress: CardsNativeMigrationProgress): CardsNativeMigrationProgress {
    const setOrRemove = (key: string, text: string | null) => {
      if (text) preferences.setText(key, text);
      else preferences.remove(key);
    };
    preferences.setText(key('phase'), progress.phase);
    for (const name of ['startedAt', 'retryAfter', 'legacyCleanupGraceUntil'] as const) {
      const time = progress[name];
      setOrRemove(timeKeys[name], time && formatTime(time));
    }
    preferences.setInteger(key('failure_count'), progress.failureCount);
    setOrRemove(key('account_id'), progress.accountId);
    preferences.setBoolean(key('legacy_cleanup_completed'), progress.legacyCleanupCompleted);
    return progress;
  },
};
