export interface TextPreviewContent {
  readonly text: string;
  readonly isTruncated: boolean;
}

/** In bytes; longer texts make phones slow. */
const mostBytes = 256 * 1024;

/** The beginning of a text file. What is no text in it shows as replacement marks. */
export async function loadTextPreview(file: Blob): Promise<TextPreviewContent> {
  const isTruncated = file.size > mostBytes;
  const bytes = await file.slice(0, mostBytes).arrayBuffer();
  const text = new TextDecoder().decode(bytes, { stream: isTruncated }); // Leaves out a letter that was cut in two.
  return { text, isTruncated };
}
