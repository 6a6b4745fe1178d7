import { expect, test, vi } from 'vitest';
import { hostLogin } from './hostLogin';
import { WebCredentialStore } from './WebCredentialStore';

test('a refused password is forgotten, but neither its name nor a newer one', async () => {
  let stored: string | null = null;
  vi.spyOn(WebCredentialStore.prototype, 'read').mockImplementation(async () => stored);
  vi.spyOn(WebCredentialStore.prototype, 'write').mockImplementation(async (_, secret) => {
    stored = secret;
  });
  const newer = { user: 'anna', password: 'hunter-3' };
  await hostLogin.save(newer);
  await hostLogin.refuse({ user: 'anna', password: 'hunter-2' });
  expect(await hostLogin.read()).toEqual(newer);
  await hostLogin.refuse(newer);
  expect([await hostLogin.read(), await hostLogin.readUser()]).toEqual([null, 'anna']);
});
