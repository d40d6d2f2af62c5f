/*
 * Starts the shell as a process of its own, and checks that one person has it open only once while
 * another can open it beside. Who a person is depends on the home folder: `start` gives each name
 * its own inside a temporary folder, so two starts as 'Carmen' meet and 'Joan' is on his own.
 * `opens` waits for a shell that stays, `ends` for one that leaves by itself, and the hooks stop
 * what still runs before the folder goes.
 */
import { type ChildProcessWithoutNullStreams, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { chromium } from '@playwright/test';

import { findBrowser } from '../../scripts/browser.ts';
import { expect, test } from '../app.ts';

let folder: string;
let shells: ChildProcessWithoutNullStreams[];
test.beforeEach(async () => {
  shells = [];
  folder = await mkdtemp(join(tmpdir(), 'zantivo-starts-'));
  const program = findBrowser() ?? chromium.executablePath();
  // `exec` puts the browser in the place of the script, so a signal to this process reaches the
  // browser itself.
  const browser = `#!/bin/sh\nexec '${program}' --headless "$@"\n`; // no screen is needed
  await writeFile(join(folder, 'browser'), browser, { mode: 0o755 });
});
test.afterEach(async () => {
  // A shell ended by a signal has no exit code, so both are looked at; waiting for the exit of one
  // that is gone already would never end.
  for (const shell of shells.filter(({ exitCode, signalCode }) => exitCode === null && !signalCode)) {
    shell.kill();
    await once(shell, 'exit'); // with its browser
  }
  await rm(folder, { recursive: true, force: true, maxRetries: 5 });
});

/** A person of this machine starts the shell. */
function start(address: string, person = 'Carmen') {
  const home = join(folder, person);
  const env = { ...process.env, HOME: home, XDG_DATA_HOME: home, CHROMIUM: join(folder, 'browser') };
  const shell = spawn(process.execPath, ['desktop/main.ts', address], { env });
  shells.push(shell);
  return shell;
}

async function opens(shell: ChildProcessWithoutNullStreams): Promise<void> {
  const [said] = await once(shell.stdout, 'data');
  expect(String(said)).toMatch(/^Zantivo, from/);
}

/** What a shell says that ends by itself, and how it ends. */
async function ends(shell: ChildProcessWithoutNullStreams) {
  // Listens to all three at once, as the exit may come before the output has been read to its end.
  const [said, complaint] = await Promise.all([text(shell.stdout), text(shell.stderr), once(shell, 'exit')]);
  return [shell.exitCode, said + complaint];
}

test('the shell that is started a second time leaves it to the first', async ({ office }) => {
  const first = start(office.url);
  await opens(first);
  expect(await ends(start(office.url))).toEqual([
    0,
    'Zantivo is open already: its window comes to the front.\n',
  ]);
  // Another address can't be served by the open window, so this start counts as failed, with code
  // 1 instead of 0.
  expect(await ends(start(`${office.url}/demo`))).toEqual([
    1,
    `Zantivo is open already, from ${office.url}/: close it before you open ${office.url}/demo.\n`,
  ]);
  await opens(start(office.url, 'Joan'));

  // SIGKILL leaves the shell no chance to tidy up, and the next start must not mistake what is
  // left for an open one.
  first.kill('SIGKILL');
  const next = start(office.url);
  await opens(next);
  next.kill('SIGTERM');
  // Code 0 and no signal: the shell caught SIGTERM and ended in order. Killed by it, this would be
  // null and 'SIGTERM'.
  expect(await once(next, 'exit')).toEqual([0, null]);
  await opens(start(office.url));
});
