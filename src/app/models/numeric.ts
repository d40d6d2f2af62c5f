/** A number as the back office sends it: at times as a text, at times not at all. */
export type Numeric = number | string | null | undefined;
