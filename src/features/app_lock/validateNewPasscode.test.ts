import { expect, test } from 'vitest';
import { validateNewPasscode } from './validateNewPasscode';

const tooSimple = 'This passcode is too simple';
const sixDigits = 'Please enter a 6-digit passcode';

test.each([
  ['204681', null],
  ['102030', null],
  ['000000', tooSimple],
  ['012345', tooSimple],
  ['789012', tooSimple],
  ['210987', tooSimple],
  ['987654', tooSimple],
  ['121212', tooSimple],
  ['520520', tooSimple],
  ['20468', sixDigits],
  ['2046811', sixDigits],
  ['20468a', sixDigits],
  ['٢٠٤٦٨١', sixDigits],
])('the new passcode %s', (passcode, problem) => {
  expect(validateNewPasscode(passcode)).toBe(problem);
});
