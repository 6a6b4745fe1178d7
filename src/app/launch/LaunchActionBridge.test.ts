import { expect, test } from 'vitest';
import { type LaunchAction, parseLaunchAction, parseNotificationPayload } from './LaunchAction';
import { LaunchActionBridge } from './LaunchActionBridge';

test.each<[unknown, LaunchAction | null]>([
  ['new_note', { type: 'new_note' }],
  [' new_note', null],
  ['open_thread', null],
  [{ type: 'new_chat', text: 'x' }, { type: 'new_chat' }],
  [{ type: 'open_thread' }, null],
  [
    { type: 'open_thread', text: ' 17 ' },
    { type: 'open_thread', text: '17' },
  ],
  [
    { type: 'open_message', text: ' 17:a ' },
    { type: 'open_message', text: '17:a' },
  ],
  [{ type: 'open_message', text: '17:' }, null],
  [{ type: 'share_text', text: ' \n' }, null],
  [{ type: 'erase_all', text: 'now' }, null],
  [null, null],
])('the payload %j is the action %j', (payload, action) => {
  expect(parseLaunchAction(payload)).toEqual(action);
});

test.each([
  ['thread:17', { type: 'open_thread', text: '17' }],
  ['message:17:a:more', { type: 'open_message', text: '17:a' }],
  ['message:17:a\nthread:18', { type: 'open_message', text: '17:a' }],
  ['message:17', null],
  ['17', null],
  ['overdue', { type: 'open_overdue' }],
])('a tapped notification with %s', (payload, action) => {
  expect(parseNotificationPayload(payload)).toEqual(action);
});

test('actions wait for the shell, come one at a time, and one that fails holds up no other', async () => {
  const errors: unknown[] = [];
  const log: string[] = [];
  const bridge = new LaunchActionBridge((error) => errors.push(error));
  const failure = new Error('The card is broken');
  bridge.dispatch({ type: 'new_note' });
  bridge.dispatch({ type: 'open_thread', text: 'broken' });
  bridge.dispatch(null);
  const done = new Promise<void>((resolve) => {
    bridge.listen(async ({ type }) => {
      log.push(`${type} begins`);
      await Promise.resolve();
      if (type === 'open_thread') throw failure;
      log.push(`${type} ends`);
      if (type === 'new_chat') resolve();
    });
  });
  bridge.dispatch({ type: 'new_chat' });
  await done;
  expect(log).toEqual(['new_note begins', 'new_note ends', 'open_thread begins', 'new_chat begins', 'new_chat ends']);
  expect(errors).toEqual([failure]);
});
