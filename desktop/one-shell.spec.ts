/*
 * Tests claimProfile on real sockets, with a new temporary folder for each test. Two tests run
 * under this system's own way of naming and again as on a Mac, where the name is a socket file
 * next to the profile. They check who gets the profile, what the others hear, and that neither a
 * killed shell nor a failing answer blocks it for good.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';

import { claimProfile } from './one-shell.ts';

let folder: string;
let profile: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'zantivo-shell-'));
  profile = join(folder, 'Zantivo');
});
afterEach(() => rmSync(folder, { recursive: true }));

const claim = (name: string) => claimProfile(profile, () => Promise.resolve(name));

/** A shell in a process of its own that has the profile, and is killed. */
async function killShell(): Promise<void> {
  // The child starts with the real platform. Without this line it would listen under another name
  // than the one this test asks for.
  const system = `Object.defineProperty(process, 'platform', { value: '${process.platform}' })`;
  const module = JSON.stringify(new URL('one-shell.ts', import.meta.url).href);
  const start = `${system}; const { claimProfile } = await import(${module});
    await claimProfile(${JSON.stringify(profile)}, () => Promise.resolve('killed'));
    console.log('ready'); setInterval(() => undefined, 1000);`;
  const shell = spawn(process.execPath, ['--input-type=module', '-e', start]);
  await once(shell.stdout, 'data');
  expect(await claim('second')).toBe('killed');
  // SIGKILL leaves no time to tidy up, so as a Mac the socket file stays behind, and the next
  // claim has to remove it.
  shell.kill('SIGKILL');
  await once(shell, 'exit');
}

describe.each([process.platform, 'darwin'])('a profile on %s', (system) => {
  const own = process.platform;
  beforeEach(() => void Object.defineProperty(process, 'platform', { value: system }));
  afterEach(() => void Object.defineProperty(process, 'platform', { value: own }));

  it('is the first one’s, and all others hear of it', async () => {
    const heard = await Promise.all(['a', 'b', 'c'].map(claim));
    // If b is first, `heard` is b, undefined, b: the gap names the owner, and two others heard its
    // name.
    const first = ['a', 'b', 'c'].find((_, index) => heard[index] === undefined);
    expect(heard.filter((answer) => answer === first)).toHaveLength(2);
    expect(await claimProfile(join(folder, 'another'), () => Promise.resolve(''))).toBeUndefined();
  });

  it('is free once its shell was killed', async () => {
    await killShell();
    expect(await claim('third')).toBeUndefined();
  });
});

it('asks again while the running shell has no answer', async () => {
  let asked = 0;
  // Calls one and two reject, which cuts the caller off; it waits 100 ms each time, and the third
  // call gives `open`.
  const answer = () => (++asked < 3 ? Promise.reject(new Error('closing')) : Promise.resolve('open'));
  await claimProfile(profile, answer);
  expect(await claim('second')).toBe('open');
});
