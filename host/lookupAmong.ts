import { lookup } from 'node:dns';
import type { LookupFunction } from 'node:net';

/** Finds a name's allowed addresses for a connection, which is then made to exactly these: a second answer cannot differ. */
export function lookupAmong(isAllowed: (address: string) => boolean): LookupFunction {
  return (name, options, done) => {
    lookup(name, { ...options, all: true }, (error, found) => {
      if (error) return done(error, '');
      const usable = found.filter(({ address }) => isAllowed(address)); // At home a name may have one of each kind.
      const [first] = usable;
      if (!first) return done(outOfReach(name), '');
      return options.all ? done(null, usable) : done(null, first.address, first.family);
    });
  };
}

export function outOfReach(host: string): Error {
  return Object.assign(new Error(`The relay does not reach ${host}`), { code: 'EOUTOFREACH' });
}
