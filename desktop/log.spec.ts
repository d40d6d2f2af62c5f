/*
 * Checks two promises of the log: secrets are masked without losing the text around them, and the
 * file and its predecessor together stay within twice the limit. Each test writes to a folder of
 * its own and reads the files back at once, which works because the log writes synchronously.
 */
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it } from 'vitest';

import { openLog } from './log.ts';

let folder: string;
let file: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'zantivo-log-'));
  file = join(folder, 'zantivo.log');
});
afterEach(() => rmSync(folder, { recursive: true }));

it.each([
  ['an address', 'GET http://office/api/all?token=S3CRET&api_key=S3CRET&t=17'],
  ['a record', '{"t":17,"user":{"password":"S3CRET\\"S3CRET"},"token_config":"S3CRET", "t":17}'],
  [
    'a record in a text of a record',
    JSON.stringify({ body: '{"password_usuario":"S3CRET \\" S3CRET"}', t: 17 }),
  ],
  ['a record that was cut off', 't: 17 {"auth_token":"S3CRET, S3CRET'],
  ['a failure', { message: 't 17', stack: 'Error: http://office/?token=S3CRET\n  at line 17' }],
])('leaves the secrets of %s out', (_, entry) => {
  openLog(file).write('INFO', entry);
  const text = readFileSync(file, 'utf8');
  expect(text).not.toContain('S3CRET');
  // The 17 stands outside the secret in each entry, so masking too much fails as well.
  expect(text).toContain('17');
});

it.each([
  ['stays open', false],
  ['starts again and again', true],
])('keeps the latest lines of a shell that %s, up to twice its limit', (_, startsAgain) => {
  let log = openLog(file, 500);
  for (let line = 0; line < 100; line++) {
    // A new log has to take its size from the file on disk; counting from 0 would let the file
    // grow without end.
    if (startsAgain) log = openLog(file, 500);
    log.write('INFO', `ración ${line}`);
  }
  const kept = Buffer.concat([readFileSync(`${file}.old`), readFileSync(file)]);
  expect(String(kept)).toMatch(/ración 98\n.*ración 99\n$/);
  // A line from 10 on takes 41 bytes, as "ó" counts for two. The old file ends up with 12 lines
  // (492 bytes) and the current one with 4 (164), 656 in all.
  expect(kept.length).toBeGreaterThan(500);
  expect(kept.length).toBeLessThanOrEqual(1000);
});
