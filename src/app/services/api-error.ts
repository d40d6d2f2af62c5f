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

  /** The server itself said no. After any other failure it may have done what it was asked. */
  get refused(): boolean {
    return this.answered && (this.status ?? 0) >= 400;
  }
}

/**
 * The server has done what it was asked, but the labels of its reply could not be kept on the device: whoever asked
 * must not ask again.
 */
export class LabelsNotQueued extends ApiError {
  constructor(
    message: string,
    /** What the server answered. */
    readonly reply: unknown,
  ) {
    super(message);
    this.name = 'LabelsNotQueued';
  }
}

/** What the server answered to `request`, also when its labels could not be kept on the device, which `tell` says. */
export async function accepted<Reply>(
  request: Promise<Reply>,
  tell: (failure: LabelsNotQueued) => unknown,
): Promise<Reply> {
  try {
    return await request;
  } catch (failure) {
    if (!(failure instanceof LabelsNotQueued)) throw failure;
    await tell(failure);
    return failure.reply as Reply;
  }
}
