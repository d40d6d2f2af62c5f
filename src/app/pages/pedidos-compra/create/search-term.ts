/** The fewest letters of a word that is looked for. */
export const SHORTEST_WORD = 3;

/** Whether it narrows a list down: a code does at once, a word from a few letters on. */
export const isSearched = (term: string): boolean =>
  term.length >= SHORTEST_WORD || (!!term && !Number.isNaN(Number(term)));
