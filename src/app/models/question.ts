import { Words } from './texts';

/** What a question says; its buttons read YES and CANCEL unless told otherwise. */
export interface Question {
  header?: Words;
  message: Words;
  yes?: Words;
  no?: Words;
  /**
   * Yes deletes or ends something for good: it is the other button that invites. A text names it over the question, for
   * one that doesn't do so itself.
   */
  loses?: boolean | string;
  /** The page beneath takes the codes that are read meanwhile. */
  readsOn?: boolean;
}
