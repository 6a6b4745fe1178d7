// Runs the worker that the address names and notes when its first message came.
const [script, option] = location.search.slice(1).split('&');
const worker = new Worker(`/bench/${script}.js?${option ?? ''}`, { type: 'module' });
worker.onmessage = ({ data }) => {
  Object.assign(window, { firstMessage: { text: JSON.stringify(data), millis: performance.now() } });
};
