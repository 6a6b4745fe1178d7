import { join } from 'node:path';
import { startHost } from './startHost';

// The port is part of the page's origin, and the browser keeps notes by origin: it has to stay the same.
const port = Number(process.env.PORT ?? 4820);
const publicOrigin = process.env.ORIGIN;
if (publicOrigin && !/^https?:\/\/[^/]+\/?$/.test(publicOrigin)) {
  console.error(`ORIGIN has to be an address like https://notes.example.org, not ${publicOrigin}`);
  process.exit(1);
}
try {
  const folder = join(import.meta.dirname, '../app');
  const host = await startHost({ folder, port, publicOrigin });
  console.log(`Corvelin is at ${publicOrigin ?? host.url}`);
} catch (error) {
  if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
  console.error(`Port ${port} is taken, maybe by Corvelin itself. PORT=${port + 1} npm start takes another one;`);
  console.error('notes belong to the port they were written at, so choose it once and keep it.');
  process.exitCode = 1;
}
