const imageTypes: Readonly<Record<string, string>> = {
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  gif: 'image/gif',
  webp: 'image/webp',
  avif: 'image/avif',
  heic: 'image/heic',
  heif: 'image/heic',
};

const videoTypes: Readonly<Record<string, string>> = {
  mp4: 'video/mp4',
  m4v: 'video/mp4',
  mov: 'video/quicktime',
  qt: 'video/quicktime',
  webm: 'video/webm',
  mkv: 'video/x-matroska',
  avi: 'video/x-msvideo',
  '3gp': 'video/3gpp',
  mpg: 'video/mpeg',
  mts: 'video/mp2t',
  wmv: 'video/x-ms-wmv',
};

/** Browsers name one kind of video in several ways. */
const videoEndings: readonly (readonly [RegExp, string])[] = [
  [/mp4/, '.mp4'],
  [/quicktime|mov/, '.mov'],
  [/webm/, '.webm'],
  [/matroska|mkv/, '.mkv'],
  [/msvideo|avi/, '.avi'],
  [/3gpp/, '.3gp'],
  [/mpeg/, '.mpg'],
  [/mp2t/, '.mts'],
  [/ms-wmv/, '.wmv'],
];

const soundTypes: Readonly<Record<string, string>> = {
  m4a: 'audio/mp4',
  mp3: 'audio/mpeg',
  aac: 'audio/aac',
  wav: 'audio/wav',
  ogg: 'audio/ogg',
  weba: 'audio/webm',
  '3gp': 'audio/3gpp',
};

/** Types that some browsers do not know from a file's name. */
const documentTypes: Readonly<Record<string, string>> = {
  md: 'text/markdown',
  markdown: 'text/markdown',
  txt: 'text/plain',
  csv: 'text/csv',
  json: 'application/json',
};

/** Pictures and videos that can be shown as such; everything else is a file, SVG too, because it may hold scripts. */
export function mediaKindOf({ type, name }: File): 'image' | 'video' | 'file' {
  if (type.startsWith('video/')) return 'video';
  if (Object.values(imageTypes).includes(type) || type === 'image/heif') return 'image';
  const ending = endingOf(name);
  if (type.startsWith('image/')) return 'file';
  if (ending in imageTypes) return 'image';
  return ending in videoTypes ? 'video' : 'file';
}

/** What the picture is by its first bytes, whatever its name says. */
export async function imageTypeOf(file: Blob, name = ''): Promise<string> {
  // Browsers read "latin1" as windows-1252, which has other characters from 0x80 to 0x9f.
  const head = new TextDecoder('latin1').decode(await file.slice(0, 16).arrayBuffer());
  if (head.startsWith('\xff\xd8')) return 'image/jpeg';
  if (head.slice(1, 4) === 'PNG') return 'image/png';
  if (head.startsWith('GIF8')) return 'image/gif';
  if (/^RIFF.{4}WEBP/s.test(head)) return 'image/webp';
  if (/^.{4}ftypavi[fs]/s.test(head)) return 'image/avif';
  if (/^.{4}ftyp(hei[cmsx]|hev[cmsx]|mif1|msf1)/s.test(head)) return 'image/heic';
  return imageTypes[endingOf(name)] ?? 'application/octet-stream';
}

export function videoTypeOf({ type, name }: File): string {
  return type.startsWith('video/') ? withoutParameters(type) : (videoTypes[endingOf(name)] ?? 'video/mp4');
}

export function fileTypeOf({ type, name }: File): string {
  return withoutParameters(type) || documentTypes[endingOf(name)] || 'application/octet-stream';
}

/** With its dot; empty when the type does not say. */
export function endingOfType(type: string | null): string {
  const wanted = withoutParameters(type ?? '').toLowerCase();
  if (wanted.startsWith('video/')) return videoEndings.find(([kind]) => kind.test(wanted))?.[1] ?? '.mp4';
  const types = [imageTypes, soundTypes, documentTypes].flatMap((group) => Object.entries(group));
  const [ending] = types.find(([, known]) => known === wanted) ?? [];
  return ending ? `.${ending}` : '';
}

function endingOf(name: string): string {
  return /\.([^.]+)$/.exec(name.trim())?.[1]?.toLowerCase() ?? '';
}

function withoutParameters(type: string): string {
  return type.split(';')[0]?.trim() ?? '';
}
