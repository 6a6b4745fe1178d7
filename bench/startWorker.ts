// Runs the worker that the address names and logs when its first message came.
const [script, option] = location.search.slice(1).split('&');
const worker = new Worker(`/bench/${script}.js?${option ?? ''}`, { type: 'module' });
worker.onmessage = ({ data }) => {
  console.log('millis', performance.now());
  console.log('message', JSON.stringify(data));
};
