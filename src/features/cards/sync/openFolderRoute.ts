import type { CardsExchange } from '#features/cards/core';
import type { Clock, Sql } from '#platform';
import { CardsSyncSettings } from './CardsSyncSettings';
import { FolderRoute } from './FolderRoute';
import type { SyncEventLog } from './SyncEventLog';
import type { SyncFiles } from './SyncFiles';
import type { SyncRemote } from './SyncRemote';
import type { OnTaken, TellProgress } from './SyncRoute';
import { SyncTargetState } from './SyncTargetState';

interface FolderServices {
  readonly sql: Sql;
  readonly clock: Clock;
  readonly exchange: CardsExchange;
  readonly files: SyncFiles;
}

export function openFolderRoute(
  settings: CardsSyncSettings,
  remote: SyncRemote,
  { sql, clock, exchange, files }: FolderServices,
  record: SyncEventLog['record'],
  tell: TellProgress,
  onTaken: OnTaken,
): FolderRoute {
  const target = CardsSyncSettings.syncTarget(settings);
  const state = new SyncTargetState(sql, clock, target);
  const folder = { remote, target, state, deviceFolder: `device-${exchange.deviceId}`, record };
  return new FolderRoute(folder, exchange, clock, files, tell, onTaken);
}
