/** A name or path as it stands in an address. Servers that encode it in a way of their own have it shown as it is. */
export function readable(encoded: string): string {
  try {
    return decodeURIComponent(encoded);
  } catch {
    return encoded;
  }
}
