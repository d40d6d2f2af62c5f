// Gathers every icon in one file, from which screens draw them: <use href="assets/icons.svg#name">.
// src/icons.json takes a name's icon from the Material Symbols package; src/icons/ holds those drawn by hand.
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join, parse } from 'node:path';

const root = join(import.meta.dirname, '..');
const library = join(root, 'node_modules/@material-symbols/svg-500/rounded');
const drawings = join(root, 'src/icons');

// Read as text, because JSON.parse would hide a name that is written twice.
const chosen = readFileSync(join(root, 'src/icons.json'), 'utf8').matchAll(/"([^"]+)":\s*"([^"]+)"/g);
const sources = [
  ...Array.from(chosen, ([, name = '', icon = '']) => ({ name, file: join(library, `${icon}.svg`) })),
  ...readdirSync(drawings).map((file) => ({ name: parse(file).name, file: join(drawings, file) })),
];

const symbols = new Map<string, string>();
for (const { name, file } of sources) {
  if (symbols.has(name)) fail(`The icon "${name}" is there twice: keep one in src/icons.json or src/icons/.`);
  if (!existsSync(file)) fail(`The icon "${name}" has no source: ${file} does not exist.`);
  const [, viewBox, shapes] = /viewBox="(.+?)".*?>(.+)<\/svg>/s.exec(readFileSync(file, 'utf8')) ?? [];
  if (!shapes) fail(`The icon "${name}" has no viewBox or no shapes: ${file}`);
  symbols.set(name, `<symbol id="${name}" viewBox="${viewBox}">${shorten(shapes)}</symbol>`);
}

mkdirSync(join(root, '.generated'), { recursive: true });
writeFileSync(
  join(root, '.generated/icons.svg'),
  `<svg xmlns="http://www.w3.org/2000/svg"><!-- Material Symbols, Apache License 2.0 -->\n` +
    `${[...symbols.values()].join('\n')}\n</svg>\n`,
);

/** Whole numbers are exact enough on a grid of 960 units, and nearly halve the file. */
function shorten(shapes: string): string {
  return shapes.trim().replace(/ d="([^"]+)"/g, (_, path: string) => {
    const rounded = path.replace(/-?\d*\.?\d+/g, (number) => ` ${Math.round(Number(number))}`);
    return ` d="${rounded.replace(/\s+/g, ' ').replace(/ ?([-a-z]) ?/gi, '$1')}"`;
  });
}

function fail(message: string): never {
  console.error(message);
  process.exit(1);
}
