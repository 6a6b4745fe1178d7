import type { Answer, Call, CallPort } from './Remote';

/** As many records as a slow phone takes in between two frames. */
const partLength = 100;

/** Lets the other end of the port call the methods of some objects. Gives the function that sends notices. */
export function serveCalls<Apis extends object, Notice = never>(port: CallPort, apis: Apis): (notice: Notice) => void {
  const send = (answer: Answer) => port.postMessage(answer);
  port.onmessage = async ({ data: { id, target, method, values } }: MessageEvent<Call>) => {
    try {
      const api = (apis as Record<string, Record<string, unknown>>)[target];
      const work = api?.[method];
      if (typeof work !== 'function') throw new TypeError(`Unknown call: ${target}.${method}`);
      let result = await work.apply(api, values);
      while (Array.isArray(result) && result.length > partLength) {
        send({ id, part: result.slice(0, partLength) });
        result = result.slice(partLength);
      }
      send({ id, result });
    } catch (error) {
      const { name, message } = error instanceof Error ? error : new Error(String(error));
      send({ id, error: { name, message } });
    }
  };
  return (notice) => send({ notice });
}
