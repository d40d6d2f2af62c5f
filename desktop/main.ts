/*
 * Starts the desktop shell: turns the argument into an address, finds a browser, claims the
 * profile, and reopens the window for as long as it ends by a crash. The profile is claimed before
 * a browser opens on it, so a second start on the same profile hears the address of the first and
 * ends. The claim's callback and the signal handlers share `desktop`, which is undefined until the
 * first window is open.
 */
import { homedir, platform } from 'node:os';
import { join } from 'node:path';
import { argv, env, exit } from 'node:process';

import { findBrowser } from '../scripts/browser.ts';
import { type Desktop, openDesktop } from './desktop.ts';
import { claimProfile } from './one-shell.ts';

const given = argv[2] ?? 'http://localhost:4200';
const address = URL.parse(given.includes('://') ? given : `http://${given}`)?.href;
const browser = findBrowser();
if (!address?.startsWith('http')) stop(`This is no address of the app: ${given}`);
if (!browser) stop('Install Chromium, Chrome or Edge, or name one in CHROMIUM.');

const profile = join(dataFolder(), 'Zantivo');
const open = (notice?: string) => openDesktop({ address, profile, browser, notice }).catch(fail);

let desktop: Desktop | undefined;
const running = await claimProfile(profile, async () => {
  await desktop?.toFront(); // one that is still starting opens in front
  return address;
}).catch(fail);
if (running === address) {
  console.log('Zantivo is open already: its window comes to the front.');
  exit();
}
if (running) stop(`Zantivo is open already, from ${running}: close it before you open ${address}.`);

for (const signal of ['SIGHUP', 'SIGINT', 'SIGTERM']) {
  process.on(signal, () => (desktop ? void desktop.close() : exit()));
}
desktop = await open();
console.log(`Zantivo, from ${address}\nLog: ${desktop.logFile}`);
while ((await desktop.closed) === 'crashed') {
  desktop = await open('La aplicación se ha cerrado por un error y se ha vuelto a abrir.');
}
// Unreferenced, the timer doesn't itself keep the process alive for five seconds.
setTimeout(exit, 5000).unref(); // ends what hangs of the browser

/** Where programs keep their data on this system. */
function dataFolder(): string {
  switch (platform()) {
    case 'win32':
      return env['LOCALAPPDATA'] ?? join(homedir(), 'AppData', 'Local');
    case 'darwin':
      return join(homedir(), 'Library', 'Application Support');
    default:
      return env['XDG_DATA_HOME'] ?? join(homedir(), '.local', 'share');
  }
}

function fail({ message }: Error): never {
  return stop(`The window could not be opened. ${message}`);
}

function stop(reason: string): never {
  console.error(reason);
  exit(1);
}
