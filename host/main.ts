import { join } from 'node:path';
import { startHost } from './startHost';

const publicOrigin = process.env.ORIGIN;
if (publicOrigin && !/^https?:\/\/[^/]+\/?$/.test(publicOrigin)) {
  console.error(`ORIGIN has to be an address like https://notes.example.org, not ${publicOrigin}`);
  process.exit(1);
}
const folder = join(import.meta.dirname, '../app');
const host = await startHost({ folder, port: Number(process.env.PORT), publicOrigin });
console.log(`Corvelin is at ${publicOrigin ?? host.url}`);
