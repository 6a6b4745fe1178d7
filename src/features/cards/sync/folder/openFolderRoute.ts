import type { CardsExchange } from '#features/cards/core';
import type { Clock, Sql } from '#platform';
import type { SyncEventLog } from '../remote/SyncEventLog';
import type { SyncRemote } from '../remote/SyncRemote';
import type { OnTaken, TellProgress } from '../remote/SyncRoute';
import { SyncTargetState } from '../remote/SyncTargetState';
import { CardsSyncSettings } from '../settings/CardsSyncSettings';
import type { SyncFiles } from '../transfers/SyncFiles';
import { FolderRoute } from './FolderRoute';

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
