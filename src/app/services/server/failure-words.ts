import { Words } from '../../models/texts';
import { ApiError, isUnreached } from './api-error';

/** The router's code for an address that no entry of the route table matches. */
const NO_SUCH_PAGE = 4002;
/** What they say was written for programmers. */
const TECHNICAL = [DOMException, RangeError, ReferenceError, SyntaxError, TypeError];

/** What people read of a failure: a sentence, and what helps only those who look for the cause. */
export function failureWords(failure: Error): { message: Words; details?: string } {
  const { message, name } = failure;
  if (failure instanceof ApiError) return failure;
  if ((failure as { code?: number }).code === NO_SUCH_PAGE) return { message: 'E:PAGE_NOT_FOUND' };
  if (name === 'QuotaExceededError') return { message: 'E:DEVICE_FULL' };
  const details = `${name}: ${message}`;
  if (isUnreached(failure)) return { message: 'E:NO_CONNECTION', details };
  const isTechnical = !message || /^NG\d/.test(message) || TECHNICAL.some((kind) => failure instanceof kind);
  return isTechnical ? { message: 'E:UNEXPECTED', details } : { message };
}
