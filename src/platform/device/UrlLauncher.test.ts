import { expect, test } from 'vitest';
import { isOpenableUrl } from './UrlLauncher';

test.each([
  ['https://example.org/a?b=c#d', true],
  [' HTTP://example.org', true],
  ['mailto:a@example.org', true],
  ['geo:31.2304,121.4737?q=31.2304,121.4737(Tower)', true],
  ['qqmap://map/marker?marker=coord:31.2,121.4;title:', true],
  ['javascript:alert(1)', false],
  [' java\nscript:alert(1)', false],
  ['data:text/html,<script>alert(1)</script>', false],
  ['blob:https://example.org/1', false],
  ['file:///etc/passwd', false],
  ['intent://scan/#Intent;end', false],
  ['example.org', false],
  ['', false],
])('%j may be opened: %s', (url, isAllowed) => {
  expect(isOpenableUrl(url)).toBe(isAllowed);
});
