import { createHash } from 'node:crypto';
import { rmSync } from 'node:fs';
import { connect, createServer } from 'node:net';
import { platform } from 'node:os';
import { text } from 'node:stream/consumers';
import { setTimeout as wait } from 'node:timers/promises';

/**
 * Makes the profile this shell's own until its process ends; whoever starts another one then hears `answer`. Where it is
 * another's already, gives back the answer of that one.
 */
export async function claimProfile(
  profile: string,
  answer: () => Promise<string>,
): Promise<string | undefined> {
  const name = nameOf(profile);
  const end = AbortSignal.timeout(60_000);
  while (!end.aborted) {
    if (await take(name, answer)) return undefined;
    const heard = await ask(name, end);
    if (heard) return heard;
    await wait(100); // that one is about to end
  }
  throw new Error('Zantivo runs already, but does not answer.');
}

/** Where the shell of a profile is heard. The system forgets it with the process; only a Mac leaves a file. */
function nameOf(profile: string): string {
  const short = `zantivo-${createHash('sha256').update(profile).digest('hex').slice(0, 32)}`;
  switch (platform()) {
    case 'win32':
      return `\\\\.\\pipe\\${short}`;
    case 'linux':
      return `\0${short}`;
    default:
      return `${profile}.socket`;
  }
}

/** Listens under the name, unless somebody does. */
function take(name: string, answer: () => Promise<string>): Promise<boolean> {
  const server = createServer((caller) => {
    caller.on('error', () => undefined); // it waits no longer
    answer().then(
      (words) => caller.end(words),
      () => caller.destroy(),
    );
  });
  return new Promise((resolve, reject) => {
    server.once('error', (error: NodeJS.ErrnoException) => {
      if (error.code === 'EADDRINUSE') resolve(false);
      else reject(error);
    });
    server.listen(name, () => resolve(true)).unref();
  });
}

/** Hears nothing from a shell that ends, or has been killed. */
async function ask(name: string, signal: AbortSignal): Promise<string> {
  try {
    return await text(connect({ path: name, signal }));
  } catch (error) {
    const isLeftOver = (error as NodeJS.ErrnoException).code === 'ECONNREFUSED';
    if (isLeftOver && platform() === 'darwin') rmSync(name, { force: true });
    return '';
  }
}
