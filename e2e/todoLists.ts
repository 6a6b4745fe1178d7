import type { Locator, Page } from '@playwright/test';

export const textsOf = (list: Locator) =>
  list.getByRole('textbox').evaluateAll((fields) => fields.map((field) => (field as HTMLTextAreaElement).value));
export const list = (page: Page, name: string) => page.getByRole('list', { name, exact: true });
