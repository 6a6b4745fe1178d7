import type { BenchPhone } from './BenchPhone';
import type { Figure } from './Figure';

/** The page's elements with 1,000 cards, beside those with 100. */
export async function elements(many: BenchPhone, few: BenchPhone): Promise<Figure> {
  const count = (phone: BenchPhone) => {
    return phone.measure('/#empty', async (page) => {
      await page.getByText('Long card', { exact: true }).waitFor();
      return page.locator('*').count();
    });
  };
  const [value, floor] = [await count(many), await count(few)];
  return { name: 'page elements with 1,000 cards, beside 100 cards', unit: '', value, floor, bar: '× 1.2' };
}
