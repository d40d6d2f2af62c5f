import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { env } from 'node:process';

import { installPackage, run } from './debian.ts';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'microsoft-edge'];
const PLACES = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Microsoft Edge.app/Contents/MacOS/Microsoft Edge',
  join(env['ProgramFiles'] ?? '', 'Google/Chrome/Application/chrome.exe'),
  join(env['ProgramFiles(x86)'] ?? '', 'Microsoft/Edge/Application/msedge.exe'),
];

/** A browser of this machine: the one that CHROMIUM names, else one that is installed. */
export function findBrowser(): string | undefined {
  const onPath = (env['PATH'] ?? '')
    .split(delimiter)
    .flatMap((folder) => NAMES.map((name) => join(folder, name)));
  return env['CHROMIUM'] ?? [...onPath, ...PLACES].find((file) => existsSync(file));
}

/** Installs a browser for the tests where there is none: Debian's, else the test tool's own. */
function installBrowser(): void {
  if (installPackage('chromium')) return;
  if (!run('playwright install chromium')) throw new Error('No browser for the tests: name one in CHROMIUM');
}

if (import.meta.main && !findBrowser()) installBrowser();
