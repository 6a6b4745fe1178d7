// Runs the worker that the address names and notes when its first message came.
const worker = new Worker(`/bench/${location.search.slice(1)}.js`, { type: 'module' });
worker.onmessage = ({ data }) => {
  Object.assign(window, { firstMessage: { text: JSON.stringify(data), millis: performance.now() } });
};
