// Gathers the texts that the start loads, a small file a language: those named by code outside the subsystems. The whole
// files of src/assets/i18n come right after the first screen, and before anything of a subsystem opens.
import { globSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';

const root = join(import.meta.dirname, '..');
const target = join(root, '.generated/i18n');

const cwd = join(root, 'src/app');
const subsystems = globSync('pages/*/*.routes.ts', { cwd }).map((file) => `${dirname(file)}/**`);
const code = globSync('**/*.{ts,html}', { cwd, exclude: ['**/*.spec.ts', ...subsystems] })
  .map((file) => readFileSync(join(cwd, file), 'utf8'))
  .join('\n');

mkdirSync(target, { recursive: true });
for (const file of globSync(join(root, 'src/assets/i18n/*.json'))) {
  const texts = Object.entries(JSON.parse(readFileSync(file, 'utf8')) as Record<string, string>);
  const ofStart = Object.fromEntries(
    texts.filter(([key]) => code.includes(`'${key}'`) || code.includes(`"${key}"`)),
  );
  writeFileSync(join(target, `${basename(file, '.json')}.start.json`), JSON.stringify(ofStart));
}
