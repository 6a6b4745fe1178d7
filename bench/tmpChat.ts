/*
 * Takes the figure for opening a chat by itself: builds, serves, fills one phone with the chats
 * and prints the result. Phone and host are closed even if measuring fails.
 */
import { startHost } from '../host/startHost';
import { BenchPhone } from '../bench/BenchPhone';
import { buildBenchFiles } from '../bench/buildBenchFiles';
import { openingChat } from '../bench/openingChat';
import { formatFigure } from '../bench/Figure';
export async function run() {
const folder = await buildBenchFiles();
const host = await startHost({ folder, port: 0 });
const phone = await BenchPhone.start(host.url);
try { await phone.fillCards('chats'); console.log('filled'); console.log(formatFigure(await openingChat(phone))); }
finally { await phone.close(); await host.close(); }
}
