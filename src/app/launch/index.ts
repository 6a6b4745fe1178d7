export { findItem } from './findItem';
export { LaunchActionBridge } from './LaunchActionBridge';
export { LaunchActionHandler } from './LaunchActionHandler';
export { receiveLaunches } from './receiveLaunches';
