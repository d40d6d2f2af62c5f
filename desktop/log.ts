import { appendFileSync, renameSync, statSync } from 'node:fs';

export type Level = 'INFO' | 'WARN' | 'ERROR';

export interface Log {
  readonly file: string;
  write(level: Level, entry: unknown): void;
}

/** A log file that keeps its last lines: when it is full, it takes the place of the one before. */
export function openLog(file: string, limit = 5_000_000): Log {
  let size = statSync(file, { throwIfNoEntry: false })?.size ?? 0;
  const append = (line: string) => {
    const length = Buffer.byteLength(line);
    if (size && size + length > limit) {
      renameSync(file, `${file}.old`);
      size = 0;
    }
    // At once, so that the last lines before a crash are there.
    appendFileSync(file, line);
    size += length;
  };
  return {
    file,
    write(level, entry) {
      const line = `${new Date().toISOString()} ${level} ${withoutSecrets(textOf(entry))}\n`;
      try {
        append(line);
      } catch (error) {
        console.error(`The log can't be written: ${(error as Error).message}`); // the work goes on
      }
    },
  };
}

/** Errors come as their message and stack, everything else as text. */
function textOf(entry: unknown): string {
  if (typeof entry !== 'object' || entry === null) return String(entry).trim();
  const { message = '', stack = '' } = entry as Partial<Error>;
  const text = stack.includes(message.trim()) ? stack : `${message}\n${stack}`;
  return text.trim() || JSON.stringify(entry);
}

// In an address or in JSON, which may itself be quoted inside JSON.
const SECRET =
  /((?:token|password|api_?key)[\w-]*(?:\\*")?\s*[=:]\s*)(?:(\\*").*?(?:(?<!\\)\2|$)|[^&\s,}]*)/gim;

const withoutSecrets = (text: string) => text.replace(SECRET, '$1***');
