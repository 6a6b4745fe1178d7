import { expect, test } from 'vitest';
import { textFromFind } from './textFromFind';

test.each([
  ['The landlord says the keys are ready', 'keys', '…says the keys are ready'],
  ['Keys are ready', 'ready', 'Keys are ready'],
  ['房东说新公寓的厨房和浴室都已经打扫干净了所以钥匙好了', '钥匙', '…的厨房和浴室都已经打扫干净了所以钥匙好了'],
])('the line of a find begins with a whole word: %s', (content, query, line) => {
  expect(textFromFind(content, query)).toBe(line);
});
