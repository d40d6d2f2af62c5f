type Data = Record<string, string | number | boolean>;

/** A record that the server may keep from the other devices for this one: plain data, so that any run of the app can free it. */
export interface LockedRecord {
  /** As people know it: "Pedido 3047". */
  name: string;
  /** When it was asked for last, in milliseconds. */
  at?: number;
  free: {
    method: 'POST' | 'PUT';
    path: string;
    body: Data;
    /** In place of `body` once the page that held it has gone: others may have changed the record since. */
    laterBody?: Data;
  };
  /**
   * Asks for it once more, in vain when another device has it by now; `gives`: what only a reply has that grants it. None
   * where `free` names this device, and so takes nobody else's.
   */
  ask?: { path: string; query: Data; gives?: string };
}
