/** Begins each work when the one before it has ended, however it ended: none is lost and none overtakes another. */
export function inTurn(): <T>(work: () => Promise<T>) => Promise<T> {
  let last: Promise<unknown> = Promise.resolve();
  return async (work) => {
    const next = last.then(work, work);
    last = next;
    return next; // as a promise of the caller's own: a failure that nobody handles must still be noticed
  };
}
