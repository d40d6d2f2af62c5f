/*
 * Maps the names of the app's channels to what the shell does for them. Printing and the scale
 * answer with the name of a channel and its data, and a failure becomes an `error` text in that
 * answer rather than a rejection, so the app hears of it. The log and quitting are passed straight
 * on.
 */
import type { DirectScaleOptions } from '../src/app/domain/equipment/direct-scale.ts';
import type { Message, Services } from './bridge.ts';
import type { Log } from './log.ts';
import { printRaw } from './printer.ts';
import type { Scale } from './scale.ts';

interface PrintRequest {
  requestId: string;
  ip: string;
  bytes: number[];
}

interface ScaleRequest {
  id: number;
  options: DirectScaleOptions;
}

/** What the shell does for the app, by the names of the channels. */
export function services({ log, scale, quit }: { log: Log; scale: Scale; quit: () => void }): Services {
  const message = (error: unknown) => (error as Error).message;

  // The id is part of the channel, so request 7 is answered on `zantivo-scale-response-7`. A
  // reading without a port in its options ends up here too, since Scale.read is async and rejects
  // instead of throwing.
  const answerScale = async ({ id }: ScaleRequest, work: Promise<unknown>): Promise<Message> => {
    const answer = await work.then(
      (data) => ({ data }),
      (error: unknown) => ({ error: message(error) }),
    );
    return [`zantivo-scale-response-${id}`, answer];
  };

  return {
    async zebraPrintRaw({ requestId, ip, bytes }: PrintRequest) {
      try {
        // The bytes come as plain numbers. Uint8Array keeps the low eight bits of each, so 256
        // would become 0.
        await printRaw(ip, Uint8Array.from(bytes));
        return ['zebraPrintRawResult', { requestId, ok: true }];
      } catch (error) {
        log.write('WARN', `${ip}: ${message(error)}`);
        return ['zebraPrintRawResult', { requestId, ok: false, error: message(error) }];
      }
    },
    'zantivo-scale-read': (request: ScaleRequest) => answerScale(request, scale.read(request.options)),
    'zantivo-scale-close': (request: ScaleRequest) => answerScale(request, scale.close()),
    logInfo: (line: unknown) => log.write('INFO', line),
    logWarn: (line: unknown) => log.write('WARN', line),
    logError: (line: unknown) => log.write('ERROR', line),
    checkForUpdates: (server: string) => log.write('INFO', `Asked for updates from ${server}`),
    'close-app': quit,
  };
}
