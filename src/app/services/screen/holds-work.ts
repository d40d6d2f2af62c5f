import { Question } from '../../models/question';

/** A page or dialog on which people record something that goes when it is left. They are asked first then. */
export interface HoldsWork {
  /** Something stands there that the server doesn't have. */
  hasWork(): boolean;
  /** Asked then in place of the usual question; its yes leaves. */
  readonly leaveQuestion?: Question;
  /** It is being sent: only its answer says what to do next. */
  isBeingSent?(): boolean;
  /** The codes that are read while the question is open are taken all the same. */
  readonly readsOn?: boolean;
  /** In place of the question: it is sent, or given to whoever asked for it, and the page or dialog leaves by itself. */
  saveAndLeave?(): Promise<void>;
}
