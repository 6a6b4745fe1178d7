/** A stored row that cannot be read gives way to any received one, and stops no other. */
export function storedOrNull<T>(read: () => T | null): T | null {
  try {
    return read();
  } catch {
    return null;
  }
}
