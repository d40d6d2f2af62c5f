/**
 * Starts the work at the first call and shares it with the later ones. A failed start is forgotten, and so is
 * a result that the work itself calls off later.
 */
export function once<T>(start: (forget: () => void) => Promise<T>): () => Promise<T> {
  let running: Promise<T> | undefined;
  const forget = () => (running = undefined);
  return () =>
    (running ??= start(forget).catch((error: unknown) => {
      forget();
      throw error;
    }));
}
