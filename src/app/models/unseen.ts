/** A change whose outcome nobody has seen, as the device keeps it. */
export interface Unseen {
  kind: string;
  name: string;
  /** The company and restaurant in which it was sent, where its records are only found there. */
  place?: string;
  /** What people read of it. */
  what?: string;
  /** When it was sent, as the device's clock counts. */
  at: number;
  sent: unknown;
  /** It was done but for this, which people read in place of `what`. */
  missing?: string;
  /** The person knows that it was not done, as far as the server could tell by then. */
  isTold?: true;
}
