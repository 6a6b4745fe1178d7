import { RemoteFailure, type RemoteFailureKind } from './SyncRemote';

export function isFailure(error: unknown, ...kinds: readonly RemoteFailureKind[]): error is RemoteFailure {
  return error instanceof RemoteFailure && kinds.includes(error.kind);
}

/** The next request would fail as well. */
export const concernsServer = (error: unknown) => isFailure(error, 'offline', 'login', 'later');
