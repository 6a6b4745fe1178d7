import { expect, test } from 'vitest';
import { memoryFolder, OpfsFileStore } from '#platform';
import { WaitingOperations } from '../exchange/WaitingOperations';
import { cardsBlobRelativePath } from '../records/blobPaths';
import { CardAttachment } from '../records/CardAttachment';
import { CardTemplate } from '../records/CardTemplate';
import { addToStickyBackgroundImageLibrary } from '../records/stickyBackgroundImageLibrary';
import { openTestCardStore } from '../testing/openTestCardStore';
import { newCardMessage } from './newCardMessage';
import { removeForgottenFiles } from './removeForgottenFiles';

async function addAll(files: OpfsFileStore, names: readonly string[]) {
  const stored = await Promise.all(names.map((name) => files.add(new Blob([name]))));
  return (name: string) => stored[names.indexOf(name)]?.hash ?? '';
}

test('after a start only files that nothing names and nobody has touched since are removed', async () => {
  const { store, cards, sql, clock, preferences } = await openTestCardStore();
  const folder = memoryFolder();
  const named = ['photo', 'small', 'avatar', 'wall', 'template', 'library', 'everywhere', 'waiting', 'later'];
  const touched = ['picked again', 'on the screen', 'asked for meanwhile'];
  const hashOf = await addAll(await OpfsFileStore.open(folder), [...named, ...touched, 'forgotten', 'deleted']);
  const pathOf = (name: string) => cardsBlobRelativePath(hashOf(name)) ?? '';

  const chatSettings = { senderAvatarPath: pathOf('avatar'), stickyBackgroundImagePath: pathOf('wall') };
  const { id: threadId } = store.createThread({ chatSettings });
  const addPhoto = (id: string, blobHash: string, thumbnailHash: string) => {
    const attachment = CardAttachment.fromJson({ type: 'image', blobHash, thumbnailHash });
    store.addMessage(newCardMessage({ id, threadId, attachment }, clock.now()));
  };
  addPhoto('a', hashOf('photo'), hashOf('small'));
  addPhoto('b', hashOf('deleted'), hashOf('deleted'));
  store.deleteMessage(threadId, 'b');
  store.addMessage(newCardMessage({ threadId, later: { cover: hashOf('later') } }, clock.now()));
  store.trashThreads([threadId]);
  const appearance = { stickyBackgroundImagePath: pathOf('template') };
  store.saveTemplate(CardTemplate.fromJson({ id: 't', name: 'Packing', items: ['Map'], appearance }));
  addToStickyBackgroundImageLibrary(preferences, [pathOf('library')]);
  preferences.setText('cards_thread_chat_global_settings_v1', JSON.stringify({ path: pathOf('everywhere') }));
  new WaitingOperations(sql).keep({
    opId: 'o',
    deviceId: 'other',
    entityType: 'message',
    entityId: 'unknown::c',
    action: 'upsert',
    updatedAtMicros: 1,
    deferredAttempts: 0,
    payload: { attachment: { type: 'image', blobHash: hashOf('waiting') } },
  });

  const files = await OpfsFileStore.open(folder);
  await files.add(new Blob(['picked again']));
  files.has(hashOf('on the screen'));
  const findUnnamedBlobs = async (hashes: readonly string[]) => {
    const unnamed = await cards.findUnnamedBlobs(hashes);
    await files.read(hashOf('asked for meanwhile'));
    return unnamed;
  };
  await removeForgottenFiles({ ...cards, findUnnamedBlobs }, files);
  expect(files.list().toSorted()).toEqual([...named, ...touched].map(hashOf).toSorted());
});
