import fc from 'fast-check';
import { beforeEach, expect, test } from 'vitest';
import { NotePhone } from '../testing/NotePhone';

// `CORVELIN_RANDOM_RUNS=1000 npx vitest run writingTogether` draws new programs.
const runs = Number(process.env.CORVELIN_RANDOM_RUNS ?? 0);
const random = {
  numRuns: runs || 60,
  seed: Number(process.env.CORVELIN_RANDOM_SEED ?? (runs ? Date.now() % 2 ** 31 : 1)),
};

let ann: NotePhone;
let ben: NotePhone;

async function begin(...contents: string[]): Promise<void> {
  [ann, ben] = await NotePhone.openTwo(...contents);
}

async function exchange(): Promise<void> {
  await ann.send(ben);
  await ben.send(ann);
}

beforeEach(() => begin('Dear both.'));

test.each([
  ['who writes on', ' See you on Friday!', 'Dear both. We had snow. Ben has a new tooth. See you on Friday!'],
  ['who only leaves', '', 'Dear both. We had snow. Ben has a new tooth.'],
])('%s with the caret left in a text keeps what the other added since', async (_, added, text) => {
  await ann.write(' We had snow.');
  await exchange();
  await ben.write(' Ben has a new tooth.');
  await ben.leave();
  await exchange();
  expect(ann.shown).toEqual(['Dear both. We had snow.']); // Nothing moves under the caret.
  if (added) await ann.write(added);
  await ann.leave();
  await exchange();
  for (const phone of [ann, ben]) expect([phone.shown, phone.stored]).toEqual([[text], [text]]);
});

test('nothing moves under a caret that only stands in a text', async () => {
  await ann.do((note) => note.items.enter('m0'));
  await ben.write(' Ben has a new tooth.');
  await exchange();
  expect(ann.shown).toEqual(['Dear both.']);
  await ann.leave();
  expect(ann.shown).toEqual(['Dear both. Ben has a new tooth.']);
});

test.each([
  ['leaves', ''],
  ['writes on', ' Bye!'],
])(
  'who wrote at the same moment as the other and %s puts the own sentence back beside the other one',
  async (_, added) => {
    await begin('Dear both. We had snow.\n\nLove, Rose');
    await ann.write(' and Tom.');
    await ben.do((note) => note.items.type('m0', 'Dear both. We had snow. Ben has a new tooth.\n\nLove, Rose'));
    await ben.leave(); // His change is the later one.
    await exchange();
    if (added) await ann.write(added);
    await ann.leave();
    await exchange();
    const text = `Dear both. We had snow. Ben has a new tooth.\n\nLove, Rose and Tom.${added}`;
    for (const phone of [ann, ben]) expect([phone.shown, phone.stored]).toEqual([[text], [text]]);
  },
);

test('Undo takes out only what was written here, and Redo brings it back among what the other wrote', async () => {
  await begin('Milk');
  await ann.write(' 2 l');
  await exchange();
  await ben.write(', oat milk for Tom');
  await exchange();
  await ann.do((note) => note.undo());
  expect(ann.shown).toEqual(['Milk, oat milk for Tom']);
  await ann.do((note) => note.redo());
  await exchange();
  for (const phone of [ann, ben]) expect(phone.stored).toEqual(['Milk 2 l, oat milk for Tom']);
});

test('a text that the other wrote anew stays when the change before it is taken back', async () => {
  await begin('Tent');
  await ann.write(' for two');
  await ann.do((note) => void note.changeItem('m0', { priority: 'high' }));
  await exchange();
  await ben.do((note) => note.items.type('m0', 'Tent for four'));
  await ben.leave();
  await exchange();
  await ann.do((note) => note.undo());
  await ann.do((note) => note.undo()); // Nothing of it is left to take back.
  expect(ann.stored).toEqual(['Tent for four']);
  expect(ann.note.history.canUndo.value).toBe(false);
});

test('an entry that goes with Undo or is deleted comes back with what the other did to it', async () => {
  await ann.do((note) => note.insertItem(1, { id: 'tea', type: 'todo', content: 'Tea' }));
  await exchange();
  await ben.write(', green', 'tea');
  await ben.do((note) => void note.changeItem('tea', { isCompleted: true }));
  await exchange();
  await ann.do((note) => note.undo());
  expect(ann.stored).toEqual(['Dear both.']);
  await ann.do((note) => note.redo());
  await ann.write(' We had snow.');
  await exchange();
  await ben.write(' Ben has a new tooth.');
  await exchange();
  await ann.do((note) => void note.deleteItem('m0'));
  await ann.do((note) => note.undo());
  expect(ann.store.loadMessage(ann.note.thread.value.id, 'tea')).toMatchObject({ isCompleted: true });
  expect(ann.stored).toEqual(['Dear both. We had snow. Ben has a new tooth.', 'Tea, green']);
});

test('an entry that the other deleted has nothing to take back', async () => {
  await ann.write(' We had snow.');
  await ann.leave();
  await exchange();
  await ben.do((note) => void note.deleteItem('m0'));
  await exchange();
  expect(ann.shown).toEqual([]);
  await ann.do((note) => note.undo());
  expect(ann.note.history.canUndo.value).toBe(false);
  expect(ann.note.saveError.value).toBeNull();
});

test('an entry that is emptied here stays with what the other added to it', async () => {
  await begin('Milk');
  await ann.do((note) => note.items.type('m0', ''));
  await ben.write(', oat milk for Tom');
  await ben.send(ann);
  await ann.leave();
  expect(ann.stored).toEqual(['Milk, oat milk for Tom']);
});

test('two write in one title as in any text', async () => {
  const type = async (phone: NotePhone, added: string) => {
    await phone.do(({ card }) => card.typeTitle(card.title.value + added));
    await phone.note.card.flushTitle();
  };
  await type(ann, ' to Grandma');
  await exchange();
  await type(ben, ', by Sunday');
  await exchange();
  expect(ann.note.card.title.value).toBe('Letter to Grandma');
  await type(ann, ' Rose');
  await exchange();
  await ann.do(({ card }) => card.endTitle());
  expect(ann.note.card.title.value).toBe('Letter to Grandma Rose, by Sunday');
  await ann.do((note) => note.undo());
  await ann.do((note) => note.undo());
  await exchange();
  for (const phone of [ann, ben]) expect(phone.note.thread.value.title).toBe('Letter, by Sunday');
});

test('a text whose earlier part could not be stored is stored whole with the next one', async () => {
  const { store } = ann;
  const { editMessages } = store;
  store.editMessages = () => {
    store.editMessages = editMessages;
    throw new Error('The device is full');
  };
  void ann.write(' We had'); // Nobody waits for the answer.
  await ann.write(' snow.');
  await ann.leave();
  expect(ann.stored).toEqual(['Dear both. We had snow.']);
});

const turns = fc.array(
  fc.record({
    isAnn: fc.boolean(),
    act: fc.constantFrom('write', 'write', 'write', 'writeInFront', 'leave', 'undo', 'redo'),
  }),
  { minLength: 10, maxLength: 40 },
);

test('two who take turns in one text, the caret left in, lose no word', { timeout: 300_000 }, async () => {
  await fc.assert(
    fc.asyncProperty(turns, async (steps) => {
      await begin('Dear both.');
      const written = new Map([ann, ben].map((phone) => [phone, { done: [] as string[], undone: [] as string[] }]));
      for (const [turn, { isAnn, act }] of steps.entries()) {
        const phone = isAnn ? ann : ben;
        const { done, undone } = written.get(phone) ?? { done: [], undone: [] };
        const word = `word${turn + 10}`; // None begins another one, as a word does that somebody else goes on with.
        if (act === 'undo' || act === 'redo') {
          const [from, to] = act === 'undo' ? [done, undone] : [undone, done];
          to.push(...from.splice(-1));
          await phone.do((note) => note[act]());
        } else if (act === 'leave') await phone.leave();
        else {
          done.push(word);
          undone.length = 0;
          if (act === 'write') await phone.write(` ${word}.`);
          else await phone.do(({ items }) => items.type('m0', `${word} ${items.find('m0')?.content}`));
          await phone.note.items.flushText();
        }
        await exchange();
      }
      for (const phone of [ann, ben, ann]) {
        await phone.leave();
        await exchange();
      }
      const words = [...written.values()].flatMap(({ done }) => done).sort();
      for (const phone of [ann, ben]) {
        expect(
          phone.stored
            .join()
            .match(/word\d+/g)
            ?.sort() ?? [],
        ).toEqual(words);
        expect(phone.shown).toEqual(phone.stored);
      }
    }),
    random,
  );
});

test('what arrives in the very moment of saving stays', async () => {
  await ben.write(' Ben has a new tooth.');
  ann.note.items.type('m0', 'Dear both. We had snow.');
  void ben.send(ann); // The page does not know of it yet.
  await ann.note.items.flushText();
  expect(ann.stored).toEqual(['Dear both. Ben has a new tooth. We had snow.']);
});

test.each([
  ['writes on in it', ' Ben has a new tooth.', false],
  ['only reads it', '', true],
])('a note that somebody else deletes while Ben %s', async (_, added, isTrashed) => {
  const { id } = ann.note.thread.peek();
  ann.store.trashThreads([id]);
  await exchange();
  if (added) await ben.write(added);
  await ben.leave();
  await exchange();
  for (const { store, stored } of [ann, ben]) {
    expect([store.loadTrashedThreads().length > 0, stored]).toEqual([isTrashed, [`Dear both.${added}`]]);
  }
});
