/** Does the work, unless something of the same name is being done here or in another tab; then `refuse` answers. */
export function runAlone<Result>(
  name: string,
  work: () => Promise<Result>,
  refuse: () => Promise<Result>,
): Promise<Result> {
  return navigator.locks.request(name, { ifAvailable: true }, (lock) => (lock ? work() : refuse()));
}
