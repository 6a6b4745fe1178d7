import { expect, test } from 'vitest';
import { unknownDevice } from '#platform';
import { deviceText, feedbackMail, systemText } from './feedbackMail';

const android = { ...unknownDevice, platform: 'android', systemName: 'Android', systemVersion: '16' } as const;

test.each([
  [unknownDevice, '?', '?'],
  [{ ...android, sdk: '36', build: 'BP2A' }, 'Android 16 (SDK 36; Build BP2A)', 'android'],
  [{ ...android, manufacturer: 'Acme', model: 'Nine' }, 'Android 16', 'Acme Nine'],
  [{ ...android, manufacturer: 'Acme', model: 'ACME Nine' }, 'Android 16', 'ACME Nine'],
  [{ ...unknownDevice, platform: 'ios', model: 'Phone', identifier: 'Phone9,1' } as const, '?', 'Phone (Phone9,1)'],
])('%j is described in words', (device, system, name) => {
  expect([systemText(device), deviceText(device)]).toEqual([system, name]);
});

test('signs and line breaks reach the mail app whole', () => {
  const mail = new URL(feedbackMail({ ...android, model: 'A & B' }));
  expect(mail.searchParams.get('subject')).toBe('Corvelin feedback');
  expect(mail.searchParams.get('body')).toMatch(/^\n\n---\nApp: .+\nSystem: Android 16\nDevice: A & B$/);
});
