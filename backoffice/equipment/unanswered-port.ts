import { once } from 'node:events';
import { createServer } from 'node:net';
import { parentPort, workerData } from 'node:worker_threads';

// Listens and then sleeps for good: once its short queue is full, the system lets further calls go unanswered.
const server = createServer().listen({ ...(workerData as { host: string; port: number }), backlog: 1 });
await once(server, 'listening');
parentPort?.postMessage('listening');
Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0);
