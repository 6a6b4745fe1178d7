/** Does the work, unless something of the same name is being done here or in another tab; then `refuse` answers. */
export function runAlone<Result>(
  name: string,
  work: () => Promise<Result>,
  refuse: () => Promise<Result>,
): Promise<Result> {
  return navigator.locks.request(name, { ifAvailable: true }, (lock) => (lock ? work() : refuse()));
}

/** Does the work once nothing else of the same name is being done. Until then, the signal can end the waiting. */
export function runInTurn<Result>(name: string, work: () => Promise<Result>, signal?: AbortSignal): Promise<Result> {
  return navigator.locks.request(name, signal ? { signal } : {}, () => {
    signal?.throwIfAborted();
    return work();
  });
}
