import type es from '../../assets/i18n/es.json';

/** A key of the translation files: one that they lack does not compile. */
export type TextKey = keyof typeof es;
