const files = import.meta.glob<string>('/node_modules/pdfjs-dist/cmaps/*.bcmap', {
  query: '?url&inline',
  import: 'default',
  eager: true,
});

/** Tells which letters a Chinese, Japanese or Korean text without fonts of its own consists of. */
export function pdfCharacterMap(name: string): Uint8Array {
  const data = files[`/node_modules/pdfjs-dist/cmaps/${name}.bcmap`]?.split(',')[1];
  if (!data) throw new Error(`There is no character map ${name}`);
  return Uint8Array.from(atob(data), (letter) => letter.charCodeAt(0));
}
