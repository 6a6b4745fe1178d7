import './nextStoreWorker'; // First, because the worker takes longest to start.

export { startApp } from './startApp';
