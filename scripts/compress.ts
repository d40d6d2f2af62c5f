import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { brotliCompressSync } from 'node:zlib';

/** Lays a compressed copy beside each text file of a built app, as the servers hand them out. */
export function compress(folder: string): void {
  for (const file of readdirSync(folder, { recursive: true, encoding: 'utf8' })) {
    if (!/\.(js|css|html|json|svg|wasm|webmanifest)$/.test(file)) continue;
    const path = join(folder, file);
    writeFileSync(path + '.br', brotliCompressSync(readFileSync(path)));
  }
}

if (import.meta.main) compress('dist/app/browser');
