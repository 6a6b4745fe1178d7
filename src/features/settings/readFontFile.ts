const extensions = ['.ttf', '.otf', '.ttc'];

interface FontSource {
  readonly displayName: string;
  readonly extension: string;
  readonly content: Blob;
}

/** The font in a file that the user picked; out of an archive, the one that suits running text best. */
export async function readFontFile(file: File): Promise<FontSource> {
  if (extensionOf(file.name) !== '.zip') return fontSource(file.name, file);
  const { unzipSync } = await import('fflate');
  const isFont = (name: string) => extensions.includes(extensionOf(name)) && !name.includes('__MACOSX/');
  const entries = unzipSync(new Uint8Array(await file.arrayBuffer()), { filter: ({ name }) => isFont(name) });
  const [best] = Object.entries(entries).sort(
    ([one], [other]) => distanceFromText(one) - distanceFromText(other) || (one < other ? -1 : 1),
  );
  if (!best) throw new Error('Zip file does not contain a font');
  const [name, bytes] = best;
  return fontSource(name, new Blob([bytes as Uint8Array<ArrayBuffer>]));
}

function fontSource(path: string, content: Blob): FontSource {
  const name = path.split(/[/\\]/).at(-1)?.trim() ?? '';
  const extension = extensionOf(name);
  const displayName = name.slice(0, name.length - extension.length);
  return { displayName, extension: extensions.includes(extension) ? extension : '.ttf', content };
}

function distanceFromText(name: string): number {
  const styles = ['regular', '', 'variable', 'italic'];
  const style = styles.findIndex((word) => word && name.toLowerCase().includes(word));
  return style < 0 ? 1 : style;
}

function extensionOf(name: string): string {
  return /\.\w+$/.exec(name)?.[0].toLowerCase() ?? '';
}
