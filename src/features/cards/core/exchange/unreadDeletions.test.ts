import fc from 'fast-check';
import { expect, test } from 'vitest';
import { openMemorySql } from '#platform';
import type { CardMessage } from '../records/CardMessage';
import { newCardMessage } from '../store/newCardMessage';
import { MailPhone } from '../testing/MailPhone';
import { parseSteps, pick, type RandomStep, textOfSteps } from '../testing/testRandomActions';

// `CORVELIN_RANDOM_RUNS=1000 npx vitest run unreadDeletions` draws new programs.
const runs = Number(process.env.CORVELIN_RANDOM_RUNS ?? 0);
const seed = Number(process.env.CORVELIN_RANDOM_SEED ?? (runs > 0 ? Date.now() % 2 ** 31 : 1));

const wordsIn = (text: string) => text.match(/n\d+/g) ?? [];
const wordsOf = ({ store }: MailPhone, cardIds: readonly string[]) =>
  cardIds.flatMap((id) => store.loadMessages(id).flatMap(({ content }) => wordsIn(content)));

/** What somebody does with an entry or its card. */
type Act = (phone: MailPhone, item: CardMessage, b: number, word: string) => void;
const acts: Readonly<Record<string, Act>> = {
  write: ({ store }, { threadId, id, content }, _b, word) =>
    store.changeMessage(threadId, id, { content: `${content} ${word}.` }),
  add: ({ store, clock }, { threadId }, _b, word) =>
    store.addMessage(newCardMessage({ id: word, threadId, content: `${word}.` }, clock.now())),
  tick: ({ store }, { threadId, id, isCompleted }) => store.changeMessage(threadId, id, { isCompleted: !isCompleted }),
  sort: ({ store }, { threadId, id }, sortIndex) => store.changeMessage(threadId, id, { sortIndex }),
  move: ({ store, cardIds }, { threadId, id }, b) => {
    const others = cardIds.filter((other) => other !== threadId);
    store.moveMessage(threadId, id, pick(others, b) ?? threadId, {});
  },
  erase: ({ store }, { threadId, id }) => store.deleteMessage(threadId, id),
  deleteForEver: ({ store }, { threadId }) => void store.deleteThreadsForEver([threadId]),
};

async function run(steps: readonly RandomStep[]): Promise<void> {
  const databases = await Promise.all([0, 1, 2].map(() => openMemorySql()));
  const phones = databases.map((sql, number) => new MailPhone(sql, number));
  const [first, , last] = phones as [MailPhone, MailPhone, MailPhone];
  first.store.createFilledThreads(['a', 'b', 'c'].map((id) => ({ title: id, items: [{ id, content: `${id}.` }] })));
  MailPhone.settle(phones);
  const written = new Set<string>();
  const deletedCards = new Set<string>();
  let closed: MailPhone | undefined;
  for (const [number, { device, action, a, b }] of steps.entries()) {
    const phone = phones[device] ?? first;
    if (phone === closed) continue;
    phone.clock.advance(1 + (b % 5));
    const items = phone.cardIds.flatMap((id) => phone.store.loadMessages(id));
    const item = pick(
      items.toSorted((one, other) => (one.id < other.id ? -1 : 1)),
      a,
    );
    if (action === 'send') phone.sendTo(phones);
    else if (action === 'hear') phone.hear(phones[a % 4]);
    else if (action === 'close') {
      closed ??= phone;
      closed.sendTo(phones);
    } else if (item) {
      const word = `n${number}`;
      if (action === 'write' || action === 'add') written.add(word);
      if (action === 'erase') for (const read of wordsIn(item.content)) written.delete(read);
      if (action === 'deleteForEver') {
        for (const read of wordsOf(phone, [item.threadId])) written.delete(read);
        deletedCards.add(item.threadId);
      }
      acts[action]?.(phone, item, b, word);
    }
  }
  closed ??= last;
  closed.sendTo(phones);
  const open = phones.filter((phone) => phone !== closed);
  MailPhone.settle(open, phones);
  // A card that the others deleted unheard may be on the closed phone alone.
  const alone = new Set(wordsOf(closed, [...deletedCards]));
  const expected = [...written].filter((word) => !alone.has(word));
  for (const phone of open) expect(wordsOf(phone, phone.cardIds)).toEqual(expect.arrayContaining(expected));
  MailPhone.settle(phones);
  for (const phone of phones) expect(wordsOf(phone, phone.cardIds)).toEqual(expect.arrayContaining([...written]));
  await null; // Written settings are still being announced.
  for (const sql of databases) sql.close();
}

const failedOnce = [
  '1 write 42 0, 1 move 15 0, 1 deleteForEver 0 0, 0 write 0 0, 0 close 0 0, 0 write 0 0',
  '0 write 83 0, 0 move 29 0, 0 send 0 0, 0 deleteForEver 2 0, 2 write 56 0, 0 write 0 0, 0 write 0 0',
  '2 tick 0 0, 0 write 0 0, 2 move 0 0, 2 send 0 0, 2 deleteForEver 0 0',
  '2 move 0 1, 2 send 0 0, 1 write 0 0, 2 write 0 0, 2 deleteForEver 0 0',
  '2 erase 1 0, 2 send 0 0, 1 write 1 0, 1 close 0 0, 2 move 1 51, 2 deleteForEver 1 0',
  '1 write 0 0, 1 send 0 0, 2 hear 1 0, 1 move 0 0, 1 deleteForEver 0 0, 2 deleteForEver 0 0, 1 send 0 0, 0 write 0 0',
];

test(`words stay that nobody has read who deleted them, also while their phone is closed (seed ${seed})`, async () => {
  const actions = [...Object.keys(acts), 'write', 'write', 'move', 'send', 'send', 'hear', 'hear', 'hear', 'close'];
  const step = fc.record({ device: fc.nat(2), action: fc.constantFrom(...actions), a: fc.nat(99), b: fc.nat(99) });
  const property = fc.asyncProperty(fc.array(step, { minLength: 4, maxLength: 30, size: 'max' }), run);
  const examples = failedOnce.map((text): [RandomStep[]] => [parseSteps(text)]);
  const result = await fc.check(property, { seed, numRuns: examples.length + (runs || 40), examples });
  const [steps = []] = result.counterexample ?? [];
  if (result.failed) throw new Error(`Seed ${seed}: ${textOfSteps(steps)}`, { cause: result.errorInstance });
}, 3_600_000);
