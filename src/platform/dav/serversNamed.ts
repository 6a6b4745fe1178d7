import { isOwnNetwork } from './isOwnNetwork';

/**
 * What the user may mean by what was typed, which stands in `address` with a scheme. Servers at home often have no
 * certificate.
 */
export function serversNamed(typed: string, address: string): readonly string[] {
  const isOpenAllowed = !/^\s*https?:/i.test(typed) && isOwnNetwork(new URL(address).hostname);
  return isOpenAllowed ? [address, address.replace('https:', 'http:')] : [address];
}
