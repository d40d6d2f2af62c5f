import { connect } from 'node:net';
import type { LabelJob } from './label-jobs.ts';

const PATIENCE = 5000;

/** Sends labels to their printer from the server itself. Nobody waits for them, and nobody hears of a failure. */
export function printFromServer(jobs: LabelJob[]): void {
  for (const { data, ip, encoding } of jobs) {
    const socket = connect(9100, ip);
    socket.on('error', () => undefined).setTimeout(PATIENCE, () => socket.destroy());
    socket.end(Buffer.from(data, encoding === 'utf8' ? 'utf8' : 'latin1'));
  }
}
