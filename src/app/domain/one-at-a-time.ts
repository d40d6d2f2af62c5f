import { pause } from './pause';

/** Passes over calls that come while the work is still under way: wet hands tap twice. `isUnderWay` says whether it is. */
export function oneAtATime<Args extends unknown[]>(work: (...args: Args) => Promise<void>) {
  let isUnderWay = false;
  const begin = async (...args: Args): Promise<void> => {
    if (isUnderWay) return;
    isUnderWay = true;
    try {
      await work(...args);
    } finally {
      isUnderWay = false;
    }
  };
  return Object.assign(begin, { isUnderWay: () => isUnderWay });
}

/** Comes when a second tap has passed, which was meant for what stood there before the first one. */
export const secondTapOver = (): Promise<void> => pause(350);
