/** A random identifier. `crypto.randomUUID` would need a secure page. */
export function newUuidV4(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(16));
  const mark = (index: number, mask: number, bits: number) => {
    bytes[index] = ((bytes[index] ?? 0) & mask) | bits;
  };
  mark(6, 0x0f, 0x40);
  mark(8, 0x3f, 0x80);
  const hex = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
  return hex.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}
