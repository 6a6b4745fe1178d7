/** Lets work on one reminder begin only when the earlier work on it is done, also when its item has moved since. */
export class KeyLocks {
  private readonly ends = new Map<string, Promise<unknown>>();

  run<Result>(key: string, work: () => Promise<Result>): Promise<Result> {
    const id = key.slice(key.lastIndexOf(':')); // Of the item: the key names its card, too.
    const result = this.ends.get(id)?.then(work) ?? work();
    const end = result
      .catch(() => {})
      .then(() => {
        if (this.ends.get(id) === end) this.ends.delete(id);
      });
    this.ends.set(id, end);
    return result;
  }
}
