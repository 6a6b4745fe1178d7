/** The id of the notification of one reminder at one time; never 0, and none of those that its other times have. */
export function notificationId(key: string, at: number, taken: ReadonlySet<number>): number {
  let id = fnv1a31Hash(`${key}::${at}`);
  while (id === 0 || taken.has(id)) id = (id + 1) & 0x7fffffff;
  return id;
}

function fnv1a31Hash(text: string): number {
  let hash = 0x811c9dc5;
  for (let index = 0; index < text.length; index++) {
    hash = Math.imul(hash ^ text.charCodeAt(index), 16777619) & 0x7fffffff;
  }
  return hash;
}
