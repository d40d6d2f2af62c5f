/** A request that failed. Its message is the text to show: the server's own when it gave one. */
export class ApiError extends Error {
  constructor(
    message: string,
    /** HTTP status; 0 when no reply came, none when the request never left the device. */
    readonly status?: number,
    /** What the server answered with the failure, as received. */
    readonly body?: unknown,
    /** The person has been told of the lost connection already. */
    readonly reported = false,
  ) {
    super(message);
    this.name = 'ApiError';
  }

  /** A server answered with a text of its own; otherwise the address or the network is at fault. */
  get answered(): boolean {
    return !this.message.startsWith('Http failure response');
  }

  /** The server said no. After any other failure it may have done what it was asked: {@link SendOnce} finds out. */
  get refused(): boolean {
    return this.status !== undefined && this.status >= 400 && this.status < 500;
  }
}

export const TOOK_TOO_LONG = 'El servidor no ha respondido a tiempo';

/**
 * Nobody answered, or a server that is in no state to: that says nothing about what was asked, and the same may succeed
 * later. A part of the app that can't be fetched belongs here too.
 */
export function isOutage(failure: unknown): boolean {
  if (!(failure instanceof ApiError)) return String(failure).includes('dynamically imported module');
  if (failure.status === undefined) return failure.message === TOOK_TOO_LONG;
  return !(failure.refused && failure.answered);
}
