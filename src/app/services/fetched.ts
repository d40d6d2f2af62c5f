import { defer, Observable, retry, timer } from 'rxjs';

/** A part of the app that comes beside the work. Without a network it is fetched again until it is there. */
export const fetched = <Part>(fetch: () => Promise<Part>): Observable<Part> =>
  defer(fetch).pipe(retry({ delay: (_, times) => timer(Math.min(times * 5, 60) * 1000) }));
