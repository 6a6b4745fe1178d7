import { pbkdf2Sync } from 'node:crypto';
import { expect, test } from 'vitest';
import { generatePasscodeSalt, hashPasscode, verifyPasscodeHash } from './passcodeHash';

const salt = 'A'.repeat(32);
const hash = 'pbkdf2_sha256:60000:ZReu6cKxBlvT23rWjcCjeq_TiEvx9w4gjhluki5QWb8=';
const shortKey = pbkdf2Sync('204681', Buffer.alloc(24), 1000, 32, 'sha256').toString('base64url');

test('a passcode is stored in the form that earlier versions know', async () => {
  expect(await hashPasscode('204681', salt)).toBe(hash);
  expect(generatePasscodeSalt()).toMatch(/^[\w-]{32}$/);
  expect(generatePasscodeSalt()).not.toBe(generatePasscodeSalt());
});

test.each([
  ['is right', '204681', hash, true],
  ['is wrong', '204682', hash, false],
  ['was hashed with other rounds', '204681', `pbkdf2_sha256:1000:${shortKey}=`, true],
  [
    'was hashed by an early version',
    '204681',
    '078a52e32da6b9d5ff22edd389073c847853975d597aa599cd239d0f35e0f0e9',
    true,
  ],
  ['differs from an early hash', '204682', '078a52e32da6b9d5ff22edd389073c847853975d597aa599cd239d0f35e0f0e9', false],
  ['meets a hash with a part too many', '204681', `${hash}:`, false],
  ['meets a hash without rounds', '204681', hash.replace('60000', '0'), false],
])('a passcode that %s', async (_, passcode, stored, isRight) => {
  expect(await verifyPasscodeHash(passcode, salt, stored)).toBe(isRight);
});
