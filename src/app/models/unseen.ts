/** A change whose outcome nobody has seen, as the device keeps it. */
export interface Unseen {
  kind: string;
  name: string;
  /** What people read of it. */
  what?: string;
  sent: unknown;
}
