/*
 * Two phones, ann and ben, share the notes Letter and Kitchen. While ben's caret is in the entry
 * m0, ann moves or deletes it or its note; then ben writes on, undoes, ticks or leaves, and after
 * an exchange both stores must hold the same expected entries. Fixed cases come first, and a
 * property test then mixes such acts at random. The phones and ids are shared variables that begin
 * fills anew, so nothing may read them before it has run.
 */
import fc from 'fast-check';
import { beforeEach, expect, test } from 'vitest';
import { NotePhone } from '../testing/NotePhone';
import { moveToNote } from './moveToNote';

// `CORVELIN_RANDOM_RUNS=1000 npx vitest run keepWritten` draws new programs.
const runs = Number(process.env.CORVELIN_RANDOM_RUNS ?? 0);
/**
 * Without the variables this is 40 runs from seed 1, the same programs each time. A given seed
 * wins over the clock, so a failing run can be repeated with its seed and run count.
 */
const random = {
  numRuns: runs || 40,
  seed: Number(process.env.CORVELIN_RANDOM_SEED ?? (runs ? Date.now() % 2 ** 31 : 1)),
};

let ann: NotePhone;
let ben: NotePhone;
let letterId: string;
let kitchenId: string;

/**
 * Ann sends twice, so that ben also gets what her store made of his changes.
 */
async function exchange(): Promise<void> {
  for (const [from, to] of [
    [ann, ben],
    [ben, ann],
    [ann, ben],
  ] as const) {
    await from.send(to);
  }
}

/** The notes that are neither deleted nor in the trash, with their entries. */
function notesOf({ store }: NotePhone): Record<string, readonly string[]> {
  // The result is keyed by title, so the notes of a test need different titles.
  const notes = store.loadThreads().filter(({ deletedAt }) => !deletedAt);
  return Object.fromEntries(
    notes.map(({ id, title }) => [title, store.loadMessages(id).map(({ content }) => content)]),
  );
}

async function begin(): Promise<void> {
  [ann, ben] = await NotePhone.openTwo('Tea', 'Bread');
  letterId = ann.note.thread.peek().id;
  kitchenId = ann.store.createThread({ title: 'Kitchen' }).id;
  await exchange();
  // The caret enters m0 after the exchange, when ben's phone has been sent Kitchen too.
  await ben.do(({ items }) => items.enter('m0'));
}

beforeEach(begin);

type Act = () => void;
const move: Act = () => ann.store.moveMessage(letterId, 'm0', kitchenId, {});
const moveBack: Act = () => ann.store.moveMessage(kitchenId, 'm0', letterId, {});
const erase: Act = () => ann.store.deleteMessage(letterId, 'm0');
/**
 * Takes a function instead of an id, because begin assigns the ids after these constants are made.
 */
const trash = (id: () => string) => () => ann.store.trashThreads([id()]);
const deleteForEver: Act = () => void ann.store.deleteThreadsForEver([letterId]);
const [trashLetter, trashKitchen] = [trash(() => letterId), trash(() => kitchenId)];
const inKitchen = { Kitchen: ['Tea, green'], Letter: ['Bread'] };
const inLetter = { Kitchen: [], Letter: ['Tea, green', 'Bread'] };

// A row holds ann's acts, then what both phones must hold once ben has written, then what they
// must hold while he has not.
test.each<[string, readonly Act[], Record<string, readonly string[]>, Record<string, readonly string[]>]>([
  ['moved', [move], inKitchen, { Kitchen: ['Tea'], Letter: ['Bread'] }],
  ['moved there and back', [move, moveBack], inLetter, { Kitchen: [], Letter: ['Tea', 'Bread'] }],
  ['deleted', [erase], inLetter, { Kitchen: [], Letter: ['Bread'] }],
  ['moved, and its old note put in the trash', [move, trashLetter], { Kitchen: ['Tea, green'] }, { Kitchen: ['Tea'] }],
  ['moved into a note that is in the trash', [move, trashKitchen], inKitchen, { Letter: ['Bread'] }],
  [
    'moved, and its old note deleted for ever',
    [move, deleteForEver],
    { Kitchen: ['Tea, green'] },
    { Kitchen: ['Tea'] },
  ],
  ['put in the trash with its note', [trashLetter], inLetter, { Kitchen: [] }],
  ['deleted and its note put in the trash', [erase, trashLetter], inLetter, { Kitchen: [] }],
  ['deleted for ever with its note', [deleteForEver], inLetter, { Kitchen: [] }],
])('the entry in which the caret rests is %s', async (_, acts, written, unwritten) => {
  // An exchange after each act lets ben's phone meet the steps one at a time, not just their
  // outcome.
  for (const act of acts) {
    act();
    await exchange();
  }
  // Ben's view keeps the row under his caret although the stores have already lost or moved it.
  expect(ben.shown).toEqual(['Tea', 'Bread']);
  for (const phone of [ann, ben]) expect(notesOf(phone)).toEqual(unwritten); // Nobody writes yet.

  await ben.write(', gre');
  await exchange();
  // The second piece comes after another exchange and must land in the same entry: Tea, then "Tea,
  // gre", then "Tea, green".
  await ben.write('en');
  await ben.leave();
  await exchange();
  for (const phone of [ann, ben]) expect(notesOf(phone)).toEqual(written);
  // Where Letter stays away, the row names no entries for it, and the view is compared with
  // itself.
  const { Letter = ben.shown } = written;
  await expect.poll(() => ben.shown).toEqual(Letter);
  expect(ben.note.saveError.value).toBeNull();
});

// The last column is what Kitchen holds at the end, since m0 was moved there before ben wrote ",
// green" in it.
test.each<[string, () => Promise<void>, readonly string[]]>([
  ['takes it back', () => ben.do((note) => note.undo()), ['Tea']],
  [
    'takes it back and does it again',
    async () => {
      await ben.do((note) => note.undo());
      await ben.do((note) => note.redo());
    },
    ['Tea, green'],
  ],
  ['empties the row', () => ben.do(({ items }) => items.type('m0', '')), []],
  [
    'empties the row while others write in the entry',
    async () => {
      // Ben's emptied row must not wipe out what ann wrote in the entry meanwhile, so her text is
      // what remains.
      ann.store.changeMessage(kitchenId, 'm0', { content: 'Tea, green, for Tom' });
      await exchange();
      await ben.do(({ items }) => items.type('m0', ''));
    },
    ['Tea, green, for Tom'],
  ],
  [
    'deletes the row once it is empty',
    async () => {
      await ben.do(({ items }) => items.type('m0', ''));
      await ben.do((note) => void note.deleteItem('m0'));
    },
    [],
  ],
  ['deletes the row', () => ben.do((note) => void note.deleteItem('m0')), []],
  [
    'goes on in a new row',
    () =>
      ben.do(({ entries, editing, items }) => {
        // The new row becomes the active editor, so Salt goes there and not into m0; Kitchen keeps
        // just the moved entry.
        entries.addBelow('m0');
        items.type(editing.activeEditorId.value ?? '', 'Salt');
      }),
    ['Tea, green'],
  ],
])('who writes in an entry that was moved and %s does so in its new note', async (_, act, expected) => {
  move();
  await exchange();
  await ben.write(', green');
  await act();
  await ben.leave();
  await exchange();
  for (const phone of [ann, ben]) expect(notesOf(phone).Kitchen).toEqual(expected);
  await expect.poll(() => ben.shown).toEqual(ben.stored);
});

// Undo changes m0 itself and so brings it back as Tea; a tick on m1 is no reason to bring it back,
// and Bread alone is left.
test.each([
  ['takes back what he wrote in it before', () => ben.note.undo(), ['Tea', 'Bread']],
  ['ticks another one', () => ben.note.changeItem('m1', { isCompleted: true }), ['Bread']],
  [
    'deletes it, too, and ticks another one',
    async () => {
      await ben.note.deleteItem('m0');
      await ben.note.changeItem('m1', { isCompleted: true });
    },
    ['Bread'],
  ],
])('who has the caret in an entry that was deleted and %s', async (_, act, expected) => {
  await ben.write(', green');
  await exchange();
  erase();
  await exchange();
  await ben.do(() => void act());
  await exchange();
  for (const phone of [ann, ben]) expect(notesOf(phone).Letter).toEqual(expected);
  expect(ben.note.saveError.value).toBeNull();
});

test('an entry that two move at once is where the later one put it', async () => {
  const { id } = ben.store.createThread({ title: 'Shop' });
  move();
  await exchange();
  // Tea is taken while the caret still holds it, so moveToNote has an item to work with even if
  // the load drops the row.
  const [tea, shop] = [ben.note.items.find('m0'), ben.store.loadThread(id)];
  await ben.leave();
  await ben.note.items.load(); // While the notes to choose from are shown.
  expect(shop && (await moveToNote(ben.note, tea, shop))).toBe(true);
  await exchange();
  for (const phone of [ann, ben]) expect(notesOf(phone)).toEqual({ Kitchen: [], Letter: ['Bread'], Shop: ['Tea'] });
});

test.each([
  ['undo', 'Tea'],
  ['redo', 'Tea, green'],
] as const)('%s keeps a note that somebody else deleted for ever', async (step, text) => {
  await ben.write(', green');
  // Redo needs a step that was undone before the note went away.
  if (step === 'redo') await ben.do((note) => note.undo());
  await exchange();
  deleteForEver();
  await exchange();
  await ben.do((note) => note[step]());
  await exchange();
  // Bread comes back as well, though the step changed m0 alone: the whole note is restored.
  for (const phone of [ann, ben]) expect(notesOf(phone)).toEqual({ Kitchen: [], Letter: [text, 'Bread'] });
  await expect.poll(() => ben.shown).toEqual([text, 'Bread']);
  expect(ben.note.saveError.value).toBeNull();
});

/**
 * Names given twice are drawn twice as often, which favours writing and exchanging over moving and
 * deleting.
 */
const acts = fc.array(
  fc.constantFrom('write', 'write', 'leave', 'move', 'writeThere', 'erase', 'tell', 'tell', 'hear', 'hear'),
  {
    minLength: 5,
    maxLength: 30,
  },
);

test('what is written in an entry that somebody else moves about and deletes is in one place', {
  timeout: 300_000,
}, async () => {
  await fc.assert(
    fc.asyncProperty(acts, async (steps) => {
      // The hook before each test runs once for the whole property, so each program needs its own
      // fresh phones.
      await begin();
      // Searches both notes, so a copy left behind by a move would show up as a second result.
      const find = ({ store }: NotePhone) =>
        [letterId, kitchenId].flatMap((id) => store.loadMessages(id)).filter(({ id }) => id === 'm0');
      const words: string[] = [];
      for (const [turn, act] of steps.entries()) {
        // Starting at 10 keeps the numbers at two digits for up to 30 steps. With word1 and
        // word10, the count below would find the first within the second.
        const word = `word${turn + 10}`;
        const [item] = find(ann);
        // Without m0 in ann's store there is no item, and her acts on it are passed over.
        const { threadId = '', content } = item ?? {};
        if (act === 'tell') await ben.send(ann);
        else if (act === 'hear') await ann.send(ben);
        else if (act === 'leave') {
          await ben.leave();
          await ben.note.items.load();
        } else if (act === 'write' && ben.note.items.find('m0')) {
          await ben.write(` ${word}.`);
          words.push(word);
        } else if (item && act === 'writeThere') {
          ann.store.changeMessage(threadId, 'm0', { content: `${content} ${word}.` });
          words.push(word);
        } else if (item && act === 'move') {
          ann.store.moveMessage(threadId, 'm0', threadId === letterId ? kitchenId : letterId, {});
        } else if (item && act === 'erase') {
          ann.store.deleteMessage(threadId, 'm0');
          // From here on, just the words written after this deletion have to turn up at the end.
          words.length = 0; // She may have read them.
        }
      }
      await ben.leave();
      for (let round = 0; round < 2; round++) await exchange();
      for (const phone of [ann, ben]) {
        const texts = find(phone).map(({ content }) => content);
        expect(texts.length).toBeLessThan(2);
        // Splitting at a word that occurs once gives two parts; one part means that it was lost,
        // three that it was doubled.
        for (const word of words) expect(texts.join().split(word)).toHaveLength(2);
      }
      expect(notesOf(ann)).toEqual(notesOf(ben));
      expect(ben.note.saveError.value).toBeNull();
    }),
    random,
  );
});
