import type es from '../../assets/i18n/es.json';

/** A key of the translation files: one that they lack does not compile. */
export type TextKey = keyof typeof es;

/** Gives a text in the language of the screen. */
export type Say = (key: TextKey) => string;

/** What people read: the key of a text, with its values if it has any, a sentence as it stands, or a failure. */
export type Words = TextKey | readonly [TextKey, Record<string, unknown>] | (string & {}) | Error;
