import { afterEach, expect, test } from 'vitest';
import { callRemote } from './callRemote';
import type { CallPort } from './Remote';
import { serveCalls } from './serveCalls';

class Notebook {
  readonly lines: string[] = [];
  add(line: string): number {
    if (!line) throw new RangeError('An empty line');
    return this.lines.push(line);
  }
  read(): readonly string[] {
    return this.lines;
  }
  count(to: number): readonly number[] {
    return Array.from({ length: to }, (_, index) => index);
  }
  summary(to: number): object {
    return { name: 'Numbers', first: this.count(to), second: this.count(250), none: [] };
  }
  async readLater(): Promise<string> {
    return this.lines.join();
  }
  brokenResult(): unknown {
    return () => {};
  }
}

interface Apis {
  readonly notebook: Notebook;
}

let channel: MessageChannel;
afterEach(() => channel.port1.close());

function connect(signal?: AbortSignal) {
  channel = new MessageChannel();
  const notices: string[] = [];
  const notify = serveCalls<Apis, string>(channel.port2 as CallPort, { notebook: new Notebook() });
  const options = { onNotice: (notice: string) => notices.push(notice), ...(signal && { signal }) };
  return { remote: callRemote<Apis, string>(channel.port1 as CallPort, options).notebook, notices, notify };
}

test('calls are done in order', async () => {
  const { remote } = connect();
  const calls = [remote.add('a'), remote.add('b'), remote.read(), remote.add('c'), remote.readLater()];
  expect(await Promise.all(calls)).toEqual([1, 2, ['a', 'b'], 3, 'a,b,c']);
});

test('errors come back with name and text, and the next call works', async () => {
  const { remote } = connect();
  await expect(remote.add('')).rejects.toMatchObject({ name: 'RangeError', message: 'An empty line' });
  await expect(remote.brokenResult()).rejects.toMatchObject({ name: 'DataCloneError' });
  await expect(remote.add(Symbol('no') as unknown as string)).rejects.toThrow();
  expect(await remote.add('a')).toBe(1);
});

test('a long list arrives whole', async () => {
  const { remote } = connect();
  expect(await remote.count(1234)).toEqual(new Notebook().count(1234));
  expect(await remote.summary(1234)).toEqual(new Notebook().summary(1234));
});

test('notices arrive before the answer of a later call', async () => {
  const { remote, notices, notify } = connect();
  notify('changed');
  await remote.read();
  expect(notices).toEqual(['changed']);
});

test('when the connection ends, no call waits for ever', async () => {
  const connection = new AbortController();
  const { remote } = connect(connection.signal);
  const open = remote.read();
  connection.abort(new Error('Closed'));
  await expect(open).rejects.toThrow('Closed');
  await expect(remote.read()).rejects.toThrow('Closed');
});
