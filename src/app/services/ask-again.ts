import { ApiError } from './api-error';

/** Asks once more when the answer got lost: whoever scans label after label wouldn't see that one of them did. */
export const askAgain = <T>(ask: () => Promise<T>): Promise<T> =>
  ask().catch((failure: unknown) => {
    if (failure instanceof ApiError && failure.status === 0) return ask();
    throw failure;
  });
