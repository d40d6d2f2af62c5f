// Installs what links two serial ports for the tests of the wired scale. Windows has no ports to link.
import { spawnSync } from 'node:child_process';
import { platform } from 'node:process';

import { installPackage } from './debian.ts';

const isMissing = platform !== 'win32' && spawnSync('socat', ['-V']).error;
if (isMissing && !installPackage('socat')) {
  console.error(
    'Install socat ("apt-get install socat", "brew install socat"): the wired scale is tested with it.',
  );
  process.exitCode = 1;
}
