import type { Host } from './bridges';

/** The log file of the desktop shell; elsewhere lines go nowhere. */
export abstract class ShellLog {
  abstract write(channel: 'logInfo' | 'logWarn' | 'logError', line: unknown): void;
}

export function shellLog({ desktop }: Host): ShellLog {
  return { write: (channel, line) => desktop?.send(channel, line) };
}
