const refusals: readonly string[] = ['SecurityError', 'UnknownError'];

/** Why the notes cannot be opened, where the user can do something about it. */
export class OpenObstacle extends Error {
  constructor(
    /** Of the text that tells it, whose language may still be loading. */
    readonly textKey: 'windowKeepsNothing' | 'securityKeepsClosed' | 'otherTabAsleep',
    options: ErrorOptions,
  ) {
    super(textKey, options);
  }
}

/** Gives an `OpenObstacle` for each error that has a known reason. */
export async function findOpenObstacle(error: unknown): Promise<unknown> {
  if (nameOf(error) === 'NoModificationAllowedError') return new OpenObstacle('otherTabAsleep', { cause: error });
  // SQLite is made of it. Phones in Lockdown Mode and browsers with strict settings have none.
  if (!globalThis.WebAssembly) return new OpenObstacle('securityKeepsClosed', { cause: error });
  // Private windows keep nothing, nor do others when the user has forbidden it.
  const refusal = await navigator.storage.getDirectory().then(() => '', nameOf);
  return refusals.includes(refusal) ? new OpenObstacle('windowKeepsNothing', { cause: error }) : error;
}

function nameOf(error: unknown): string {
  return String(Reflect.get(Object(error), 'name'));
}
