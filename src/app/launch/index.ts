export { LaunchActionBridge } from './LaunchActionBridge';
export { LaunchActionHandler } from './LaunchActionHandler';
export { receiveLaunches } from './receiveLaunches';
