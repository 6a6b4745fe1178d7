import type { CardStore, CardsRepository } from '#features/cards/core';

/** For tests: the real store, answering with promises as it does from its worker. */
export function asRepository(store: CardStore): CardsRepository {
  return new Proxy(store, {
    get: (target, name) => {
      const method = Reflect.get(target, name) as (...values: unknown[]) => unknown;
      return async (...values: unknown[]) => method.apply(target, values);
    },
  }) as unknown as CardsRepository;
}
