/** Runs in front of every script of the app, and takes away what came after iOS 17.5. */
export function forgetNewFeatures(): void {
  const newer: Readonly<Record<string, readonly string[]>> = {
    'FileSystemFileHandle.prototype': ['createWritable'],
    'Iterator.prototype': 'map filter take drop flatMap reduce toArray forEach some every find'.split(' '),
    'Blob.prototype': ['bytes'],
    'Response.prototype': ['bytes'],
    'Request.prototype': ['bytes'],
    'Uint8Array.prototype': ['toHex', 'toBase64'],
    'Document.prototype': ['startViewTransition'],
    Uint8Array: ['fromHex', 'fromBase64'],
    Promise: ['try'],
    RegExp: ['escape'],
    URL: ['parse'],
    Math: ['sumPrecise'],
  };
  for (const [path, names] of Object.entries(newer)) {
    const owner = path
      .split('.')
      .reduce<object | undefined>((parent, key) => parent && Reflect.get(parent, key), globalThis);
    for (const name of names) if (owner) Reflect.deleteProperty(owner, name);
  }
}
