import { isOwnNetwork } from './isOwnNetwork';

/** Whether anyone on the way to this address can read what is sent there, passwords included. */
export function isOpenToOthers(address: string): boolean {
  return /^http:/i.test(address) && URL.canParse(address) && !isOwnNetwork(new URL(address).hostname);
}
