import { HttpErrorResponse } from '@angular/common/http';
import { TimeoutError } from 'rxjs';

import { errorMessage } from '../../domain/error-message';
import { shownAddress } from '../../domain/server/server-address';
import { TextKey } from '../../models/texts';

/** A request that failed. Its message is the sentence to show: the server's own text when it gave one. */
export class ApiError extends Error {
  constructor(
    message: string,
    /** HTTP status; 0 when no reply came, none when the request never left the device. */
    readonly status?: number,
    /** What the server answered with the failure, as received. */
    readonly body?: unknown,
    /** Address, status and reply, where the server gave no text of its own. */
    readonly details?: string,
  ) {
    super(message);
    this.name = 'ApiError';
  }

  /** A server answered with a text of its own; otherwise the address or the network is at fault. */
  get answered(): boolean {
    return this.details === undefined;
  }

  /** The server said no. After any other failure it may have done what it was asked: {@link SendOnce} finds out. */
  get refused(): boolean {
    return this.status !== undefined && this.status >= 400 && this.status < 500;
  }
}

/** There was no answer at all. What a page is made of may be missing for the same reason. */
export const isUnreached = (failure: unknown): boolean =>
  failure instanceof ApiError
    ? failure.status === 0
    : String(failure).includes('dynamically imported module');

/**
 * Nobody answered, or a server that is in no state to: that says nothing about what was asked, and the same may succeed
 * later. A part of the app that can't be fetched belongs here too.
 */
export function isOutage(failure: unknown): boolean {
  if (!(failure instanceof ApiError)) return isUnreached(failure);
  return failure.status === undefined ? !failure.answered : !(failure.refused && failure.answered);
}

/** The record that was asked for is gone, or another device has it by now: the server's own word. */
export const isNoLongerOurs = (failure: unknown): boolean =>
  failure instanceof ApiError && failure.answered && [404, 409].includes(failure.status ?? 0);

/** Why a request failed, in a sentence for people. */
export function toApiError(failure: unknown, texts: { get(key: TextKey): string }): ApiError {
  if (failure instanceof ApiError) return failure;
  if (failure instanceof TimeoutError)
    return new ApiError(texts.get('E:NO_ANSWER_IN_TIME'), undefined, undefined, '');
  if (!(failure instanceof HttpErrorResponse)) return new ApiError(errorMessage(failure));
  const { status, message } = failure;
  const body: unknown = failure.error;
  const text = serverText(body);
  if (text) return new ApiError(text, status, body);
  const reply = replyText(body);
  const help = status ? '' : texts.get('E:NO_CONNECTION_HELP');
  const details = [help, shownAddress(message), reply].filter(Boolean).join('\n\n');
  return new ApiError(texts.get(sentenceFor(status, reply)), status, body, details);
}

/** Something answered that nothing can be done with: a server in trouble, or another one on the way. */
export const notUnderstood = (reply: unknown, texts: { get(key: TextKey): string }): ApiError =>
  new ApiError(texts.get('E:REPLY_NOT_UNDERSTOOD'), 200, reply);

/** The text that a reply gives for its failure. */
export function serverText(body: unknown): string | undefined {
  const { error } = (body ?? {}) as { error?: unknown };
  // A reply that is no JSON arrives as the parser's failure beside the text.
  if (!error || error instanceof SyntaxError) return undefined;
  if (typeof error !== 'object') return String(error);
  const { message } = error as { message?: unknown };
  return message ? String(message) : JSON.stringify(error);
}

function sentenceFor(status: number, reply: string): TextKey {
  if (reply.includes('Allowed memory size')) return 'E:OUT_OF_MEMORY_ERROR';
  if (!status) return 'E:NO_CONNECTION';
  if (status >= 500) return 'E:SERVER_FAILED';
  return status >= 400 ? 'E:REFUSED' : 'E:REPLY_NOT_UNDERSTOOD';
}

/** The beginning of a reply that is no record: often a page of a server on the way. */
function replyText(body: unknown): string {
  const text = typeof body === 'string' ? body : (body as { text?: unknown } | null)?.text;
  if (typeof text !== 'string') return '';
  return shownAddress(text.replace(/<(style|script).*?<\/\1>|<[^>]*>/gis, ' ').replace(/\s+/g, ' '))
    .trim()
    .slice(0, 300);
}
