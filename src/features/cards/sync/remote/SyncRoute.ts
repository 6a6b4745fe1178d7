import type { ReceivedSyncOperation } from '#features/cards/core';
import type { SyncEventLog } from './SyncEventLog';
import type { SyncRemote } from './SyncRemote';
import type { CardsSyncRunProgress } from './SyncService';

/** Where the files of notes lie. */
export interface FilePlace {
  readonly remote: Pick<SyncRemote, 'find' | 'read' | 'write' | 'makeFolder'>;
  /** Names it among others. */
  readonly target: string;
  readonly record: SyncEventLog['record'];
}

export type TellProgress = (stage: CardsSyncRunProgress['stage'], completed?: number, total?: number) => void;

/** Hears of changes that other devices made. */
export type OnTaken = (operations: readonly ReceivedSyncOperation[]) => void;

/** What a run is to do. */
export interface SyncRequest {
  readonly reason: string;
  readonly pushes: boolean;
  readonly pulls: boolean;
  /** Also heads that may have moved although the server lists them as before. */
  readonly readsAllHeads: boolean;
}

/** How the changes of this device reach the others, and theirs this one. */
export interface SyncRoute {
  readonly files: FilePlace;
  /** Whether the others have what this device began with. */
  readonly isJoined: boolean;
  /** Among how many the server's limit is split, as the last look found it: all that may be open. 0 without others. */
  readonly limitShares: number;
  /** Costs one request. */
  hasNews(): Promise<boolean>;
  begin(request: SyncRequest): Promise<void>;
  send(): Promise<void>;
  /** Gives what the user should know of it. */
  receive(readsAllHeads: boolean): Promise<string | null>;
  /** After both. */
  tidy(): Promise<void>;
}
