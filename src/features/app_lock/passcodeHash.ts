const prefix = 'pbkdf2_sha256';
const rounds = 60_000;
const saltBytes = 24;

export function generatePasscodeSalt(): string {
  return toBase64Url(crypto.getRandomValues(new Uint8Array(saltBytes)));
}

/** `pbkdf2_sha256:ROUNDS:KEY`. The passcode itself is stored nowhere. */
export async function hashPasscode(passcode: string, salt: string): Promise<string> {
  return `${prefix}:${rounds}:${await deriveKey(passcode, salt, rounds)}`;
}

/** Also knows the hashes of earlier versions, and those made with more or fewer rounds. */
export async function verifyPasscodeHash(passcode: string, salt: string, stored: string): Promise<boolean> {
  if (!stored.startsWith(`${prefix}:`)) return areEqual(await digestOf(`${salt}:${passcode}`), stored);
  const [, count = '', key = '', ...rest] = stored.split(':');
  if (!/^0*[1-9]\d*$/.test(count) || rest.length > 0) return false;
  return areEqual(await deriveKey(passcode, salt, Number(count)), key);
}

async function deriveKey(passcode: string, salt: string, iterations: number): Promise<string> {
  const key = await crypto.subtle.importKey('raw', new TextEncoder().encode(passcode), 'PBKDF2', false, ['deriveBits']);
  const options = { name: 'PBKDF2', hash: 'SHA-256', salt: fromBase64Url(salt), iterations };
  return toBase64Url(new Uint8Array(await crypto.subtle.deriveBits(options, key, 256)));
}

async function digestOf(text: string): Promise<string> {
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text)));
  return [...digest].map((byte) => byte.toString(16).padStart(2, '0')).join('');
}

/** Takes the same time wherever the texts differ. */
function areEqual(a: string, b: string): boolean {
  let difference = a.length ^ b.length;
  for (let index = 0; index < Math.max(a.length, b.length); index++) {
    difference |= (a.charCodeAt(index) || 0) ^ (b.charCodeAt(index) || 0);
  }
  return difference === 0;
}

function toBase64Url(bytes: Uint8Array): string {
  return btoa(String.fromCharCode(...bytes))
    .replaceAll('+', '-')
    .replaceAll('/', '_');
}

function fromBase64Url(text: string): Uint8Array<ArrayBuffer> {
  return Uint8Array.from(atob(text.replaceAll('-', '+').replaceAll('_', '/')), (sign) => sign.charCodeAt(0));
}
