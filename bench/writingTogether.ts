import { type CardsSyncOperation, TestExchangeDevice } from '#features/cards/core';
import { openMemorySql } from '#platform';
import { compare, type Figure } from './Figure';

/** Beside the same changes to a text as long in which nobody has written since it was made. */
export async function writingTogether(): Promise<Figure> {
  const times = await compare(
    3,
    () => hearOthers({ rounds: 15, roundsBefore: 0 }),
    () => hearOthers({ rounds: 1, roundsBefore: 14 }),
  );
  return { name: 'a change to what three have written 300 times each', unit: 'ms', ...times, bar: '50 ms' };
}

/** Three write in one entry, and hear of the others after every 20 changes. Gives the longest that one takes in the last round. */
async function hearOthers({ rounds, roundsBefore }: Record<'rounds' | 'roundsBefore', number>): Promise<number> {
  const databases = await Promise.all([0, 1, 2].map(() => openMemorySql()));
  const phones = databases.map((sql, number) => new TestExchangeDevice(sql, number));
  const content = `Dear all.${' Somebody wrote this sentence.'.repeat(roundsBefore * 60)}`;
  phones[0]?.store.createFilledThreads([{ title: 'Letter', items: [{ id: 'text', content }] }]);
  tellOthers(phones.map((phone) => ({ phone, changes: phone.send() })));
  let longest = 0;
  for (let round = 0; round < rounds; round++) {
    const written = phones.map((phone, number) => {
      const words = Array.from({ length: 20 }, (_, time) => ` Phone ${number} wrote this as ${round * 20 + time}.`);
      return { phone, changes: words.flatMap((sentence) => write(phone, sentence)) };
    });
    longest = tellOthers(written);
  }
  return longest;
}

function write(phone: TestExchangeDevice, sentence: string): readonly CardsSyncOperation[] {
  const [cardId = ''] = phone.cardIds;
  const { content = '' } = phone.store.loadMessage(cardId, 'text') ?? {};
  phone.clock.advance(1);
  phone.store.changeMessage(cardId, 'text', { content: content + sentence });
  return phone.send();
}

interface Written {
  readonly phone: TestExchangeDevice;
  readonly changes: readonly CardsSyncOperation[];
}

/** As from a server: first all of one phone, and each change by itself. Gives the longest time that one takes. */
function tellOthers(written: readonly Written[]): number {
  let longest = 0;
  for (const { phone } of written) {
    for (const change of written.flatMap((other) => (other.phone === phone ? [] : other.changes))) {
      const start = performance.now();
      phone.receive([change]);
      longest = Math.max(longest, performance.now() - start);
    }
  }
  return longest;
}
