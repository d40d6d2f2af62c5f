/*
 * Holds each language file to the Spanish one, by its keys and by the marks that the screens need
 * in a text. Spanish is also compared with itself, where only the check for blank texts can fail.
 */
import { describe, expect, it } from 'vitest';

import ca from './ca.json';
import es from './es.json';
import fr from './fr.json';

type Texts = Record<string, string>;

const spanish: Texts = es;

/** What a screen relies on and a translator can lose. */
const kept: [what: string, read: (text: string) => unknown][] = [
  ['placeholders', (text) => [...text.matchAll(/{{\s*(.*?)\s*}}/g)].map(([, name]) => name).sort()],
  ['line breaks and marks', (text) => text.match(/<[^>]+>|\n/g)],
  ['blank before an appended value', (text) => text.endsWith(' ')],
];

describe.each<[string, Texts]>([
  ['es', es],
  ['ca', ca],
  ['fr', fr],
])('texts in %s', (_, texts) => {
  it('has the keys of the Spanish file, each with a text', () => {
    expect(Object.keys(texts).sort()).toEqual(Object.keys(spanish).sort());
    expect(Object.keys(texts).filter((key) => !texts[key]?.trim())).toEqual([]);
  });

  it.each(kept)('keeps the %s of the Spanish texts', (_, read) => {
    // Readings are arrays, null or booleans, hence the comparison as JSON. Placeholder names are
    // sorted first, so a translation may reorder them, whereas tags and line breaks must keep
    // their order.
    const lost = Object.entries(texts).filter(
      ([key, text]) => JSON.stringify(read(text)) !== JSON.stringify(read(spanish[key] ?? '')),
    );
    expect(lost.map(([key]) => key)).toEqual([]);
  });
});
