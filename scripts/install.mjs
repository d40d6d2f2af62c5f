// Installs the packages where they are missing or older than the lock file. Runs under any Node that npm runs
// under; what comes after it runs under the project's own.
import { spawnSync } from 'node:child_process';
import { existsSync, statSync } from 'node:fs';

const installed = 'node_modules/.package-lock.json';
const isCurrent =
  existsSync(installed) && statSync(installed).mtimeMs >= statSync('package-lock.json').mtimeMs;
if (!isCurrent) process.exitCode = spawnSync('npm ci', { shell: true, stdio: 'inherit' }).status ?? 1;
