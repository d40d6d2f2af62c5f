import { Injectable } from '@angular/core';

/** Ends an order: what is doubtful of it, when it is to come, and one sending. */
@Injectable()
export class NewOrderEnd {
  /** It is on its way: only its answer says what to do next. */
  isSending = false;

  /** True once the server has it. */
  async send(): Promise<boolean> {
    await Promise.resolve();
    return false;
  }
}
