/** What a failure says for itself. */
export const errorMessage = (failure: unknown): string =>
  (failure as Partial<Error> | null | undefined)?.message || String(failure);
