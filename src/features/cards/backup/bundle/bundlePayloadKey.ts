/**
 * Every build that is to read the backups of others has the same. Whoever has the app has these, so the seal proves that a
 * backup is unharmed, and keeps nothing secret.
 */
const tables = [
  '88a54410bae1a56b8af33208f30730d80ec684472f325c4f986227318b6568a3',
  '9f286cb619e18c3b715f84602fbf1e4657db0f2255d1125d7bd5a47e86d00e42',
] as const;
const label = 'corvelin-cards-bundle-2';

/** The key that seals backups. */
export async function bundlePayloadKey([first, second]: readonly [string, string] = tables): Promise<ArrayBuffer> {
  const [one, other] = [bytesOf(first), bytesOf(second)];
  const mixed = one.map((byte, place) => byte ^ (other[other.length - 1 - place] ?? 0));
  const message = await new Blob([mixed, label, one]).arrayBuffer();
  const key = await crypto.subtle.importKey('raw', other, { name: 'HMAC', hash: 'SHA-256' }, false, ['sign']);
  return crypto.subtle.sign('HMAC', key, message);
}

function bytesOf(digits: string): Uint8Array<ArrayBuffer> {
  return Uint8Array.from(digits.match(/../g) ?? [], (pair) => Number.parseInt(pair, 16));
}
