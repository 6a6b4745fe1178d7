import { expect, test, vi } from 'vitest';
import { WebSaveFile } from './WebSaveFile';
import { WebShare } from './WebShare';

const picture = new File(['png'], 'note.png', { type: 'image/png' });
const refusal = new DOMException('Permission denied', 'NotAllowedError');
const dismissal = new DOMException('Share canceled', 'AbortError');

/** A phone with a share sheet, which opens only after a tap. Tells what was shared and what the user was asked. */
function holdPhone({ isTapSpent = false, tapsAgain = true, error = null as unknown, standalone = false }) {
  const told: string[] = [];
  const userActivation = { isActive: !isTapSpent };
  const share = async ({ files = [] }: ShareData) => {
    if (!userActivation.isActive) throw refusal;
    userActivation.isActive = false; // A tap opens one sheet.
    if (error) throw error;
    told.push(...files.map(({ name, type }) => `shared ${name} ${type}`));
  };
  vi.stubGlobal('navigator', { userActivation, canShare: () => true, share, standalone });
  const askForTap = async (purpose: string) => {
    told.push(`asked to ${purpose}`);
    userActivation.isActive = tapsAgain;
    return tapsAgain;
  };
  return { told, askForTap };
}

test.each([
  ['opens at once after a tap', {}, 'shared', ['shared note.png image/png']],
  ['asks for another tap', { isTapSpent: true }, 'shared', ['asked to share', 'shared note.png image/png']],
  ['stays closed without one', { isTapSpent: true, tapsAgain: false }, 'closed', ['asked to share']],
  ['takes no file of this type', { error: refusal }, 'unavailable', []],
  ['is closed by the user', { error: dismissal }, 'closed', []],
])('the share sheet %s', async (_, phone, result, expected) => {
  const { told, askForTap } = holdPhone(phone);
  expect(await new WebShare(askForTap).share({ files: [picture] })).toBe(result);
  expect(told).toEqual(expected);
});

test.each([
  ['when the user has chosen a place', { isTapSpent: true }, 'saved', ['asked to save', 'shared note.png image/png']],
  ['not when the user closes the sheet', { error: dismissal }, 'closed', []],
])('on the home screen of an iPhone a file is saved %s', async (_, phone, result, expected) => {
  const { told, askForTap } = holdPhone({ ...phone, standalone: true });
  expect(await new WebSaveFile(askForTap).save(picture, 'folder/note.png')).toBe(result);
  expect(told).toEqual(expected);
});
