/*
 * Stands in for the phone's socket module with real sockets of the `ws` package, which live in a
 * worker thread. Calls travel to the worker as arrays of a task's name and its values, and events
 * come back as pairs that go to `emit`. The worker keeps the sockets in a map by the caller's id,
 * so `connect` has to come before `send` or `close` with the same id.
 */
import { Worker } from 'node:worker_threads';

/** This runs in another thread, which still has Node's globals. */
const thread = `
const { parentPort } = require('node:worker_threads');
const WebSocket = require('ws');
const sockets = new Map();
const tell = (name, event) => parentPort.postMessage([name, event]);
const tasks = {
  connect(id, url, headers) {
    const socket = new WebSocket(url, { headers });
    sockets.set(id, socket);
    socket.on('open', () => tell('websocketOpen', { id, protocol: '' }));
    socket.on('message', (data) => tell('websocketMessage', { id, type: 'text', data: String(data) }));
    socket.on('close', (code, reason) => tell('websocketClosed', { id, code, reason: String(reason) }));
    socket.on('error', ({ message }) => tell('websocketFailed', { id, message }));
  },
  send: (id, text) => sockets.get(id).send(text),
  close: (id, code, reason) => sockets.get(id).close(code, reason),
};
parentPort.on('message', ([task, ...values]) => tasks[task](...values));
`;

/** The phone's web sockets, through which the application learns of new mail. */
export function createSockets(emit) {
  // With `eval` Node runs the string as code instead of taking it for a file's name.
  const worker = new Worker(thread, { eval: true }).on('message', ([name, event]) => emit(name, event));
  return {
    // The caller gives the id last and the worker's tasks expect it first, so these functions
    // reorder the values.
    connect: (url, _protocols, { headers }, id) => worker.postMessage(['connect', id, url, headers]),
    send: (text, id) => worker.postMessage(['send', id, text]),
    close: (code, reason, id) => worker.postMessage(['close', id, code, reason]),
  };
}
