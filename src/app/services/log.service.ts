/*
 * Passes texts and failures on to the shell's log, an error's message and stack going through
 * `shownAddress` first.
 */
import { inject, Injectable } from '@angular/core';

import { shownAddress } from '../domain/server/server-address';
import { ShellLog } from '../platform/shell-log';

/** Writes to the desktop shell's log; elsewhere it does nothing. */
@Injectable({ providedIn: 'root' })
export class LogService {
  private readonly shell = inject(ShellLog);

  logInfo(text: string): void {
    this.shell.write('logInfo', text);
  }

  logWarn(text: string): void {
    this.shell.write('logWarn', text);
  }

  logError(error: unknown): void {
    // Anything can be thrown: null or undefined becomes an empty object here, so reading `message`
    // can't fail.
    const { message, stack } = (error ?? {}) as Partial<Error>;
    this.shell.write(
      'logError',
      message
        ? { message: '\n' + shownAddress(message), stack: shownAddress(stack ?? '') }
        : '\n' + shownAddress(String(error)),
    );
  }
}
