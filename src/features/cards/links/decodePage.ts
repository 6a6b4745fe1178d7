const charsetInMarkup = /<meta[^<>]+charset\s*=\s*["']?\s*([\w-]+)/i;

/** The charset has to stand there. */
const startOfPage = 4096;

/** The text of a web page, which may end anywhere, in the charset that its server or the page itself names. */
export function decodePage(bytes: Uint8Array, contentType: string): string {
  const plain = new TextDecoder('windows-1252');
  const named =
    /charset\s*=\s*["']?([\w-]+)/i.exec(contentType) ??
    charsetInMarkup.exec(plain.decode(bytes.subarray(0, startOfPage)));
  try {
    // Pages that name none, or one that does not exist, are UTF-8 if they can be.
    return (
      (named && decode(bytes, named[1])) ?? new TextDecoder('utf-8', { fatal: true }).decode(bytes, { stream: true })
    );
  } catch {
    return plain.decode(bytes);
  }
}

function decode(bytes: Uint8Array, charset: string | undefined): string | null {
  try {
    return new TextDecoder(charset).decode(bytes);
  } catch {
    return null;
  }
}
