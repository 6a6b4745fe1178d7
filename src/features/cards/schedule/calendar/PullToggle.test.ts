/*
 * Feeds vertical steps in pixels, positive downwards, into a fresh toggle and compares the answer
 * to each single step, so a row tells at which step the calendar changes and not merely that it
 * does.
 */
import { expect, test } from 'vitest';
import { PullToggle } from './PullToggle';

const anywhere = { mayCollapse: true, mayExpand: true };
const inList = (scrolled: number) => ({ mayCollapse: scrolled <= 28, mayExpand: scrolled <= 0.5 });

test.each([
  ['17 px up over a month', false, [-10, -7], anywhere, [false, false]],
  ['18 px up over a month, and on', false, [-10, -8, -50], anywhere, [false, true, false]],
  ['up, back and up again', false, [-10, 1, -10], anywhere, [false, false, false]],
  ['19 px down over a week', true, [19], anywhere, [false]],
  ['20 px down over a week', true, [20], anywhere, [true]],
  ['up over a week', true, [-100], anywhere, [false]],
  ['down over a month', false, [100], anywhere, [false]],
  ['down in a list that is not at its top', true, [30], inList(1), [false]],
  ['up in a list that is nearly at its top', false, [-30], inList(28), [true]],
  ['up further down in a list', false, [-30], inList(29), [false]],
])('%s', (_, isWeek, pulls, rules, changes) => {
  const toggle = new PullToggle();
  expect(pulls.map((down) => toggle.pull(down, isWeek, rules, 1000))).toEqual(changes);
});

test('the next touch changes the calendar again once it stands still', () => {
  const toggle = new PullToggle();
  toggle.pull(-18, false, anywhere, 1000);
  toggle.reset();
  // The change at 1000 blocks pulls until 1188, which is 188 ms later. The 20 px at 1187 are
  // dropped and not saved up, so the next pull has to bring the full 20 px by itself.
  expect(toggle.pull(20, true, anywhere, 1187)).toBe(false);
  expect(toggle.pull(20, true, anywhere, 1188)).toBe(true);
});
