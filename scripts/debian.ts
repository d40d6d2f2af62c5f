import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { getuid, platform } from 'node:process';

/** Runs a command in sight of the person, and says whether it went well. */
export const run = (command: string) => spawnSync(command, { shell: true, stdio: 'inherit' }).status === 0;

/** Installs a package of Debian, and says whether it is there now: elsewhere, and for others than root, it isn't. */
export function installPackage(name: string): boolean {
  const isDebian = platform === 'linux' && existsSync('/usr/bin/apt-get') && getuid?.() === 0;
  return isDebian && run(`apt-get update -qq && apt-get install -y -qq ${name}`);
}
