import { inject, Injectable } from '@angular/core';

import { LockedRecord } from '../../models/locked-record';
import { CurrentUser } from '../centre/current-user';
import { ApiError } from '../server/api-error';
import { ApiService } from '../server/api.service';

/** What the server is asked about the locks of records, and what its answers mean. */
@Injectable({ providedIn: 'root' })
export class LockRequests {
  private readonly api = inject(ApiService);
  private readonly currentUser = inject(CurrentUser);

  /** Asks for it once more: what was nobody's is ours from then on. Fails when another device has it. */
  async ask({ name, ask }: LockedRecord): Promise<void> {
    if (!ask) return;
    const reply = await this.api.get<Record<string, unknown> | null>(ask.path, ask.query);
    if (ask.gives && !reply?.[ask.gives]) throw new ApiError(name, 409, reply);
  }

  /** Gives what the server says to it, if anything. */
  async free({ free: { method, path, body } }: LockedRecord): Promise<string> {
    try {
      const reply = await (method === 'PUT'
        ? this.api.put<unknown>(path, body)
        : this.api.post<unknown>(path, body));
      return typeof reply === 'string' ? reply : '';
    } catch (failure) {
      const isGone = failure instanceof ApiError && failure.answered && failure.status === 404;
      if (isGone) return ''; // and its lock with it
      throw failure;
    }
  }

  freeAtEnd({ free: { method, path, body } }: LockedRecord): void {
    this.api.sendAtEnd(method, path, body);
  }

  /** What the server says of a record: a text of its own, whatever the status. Anything else may succeed later. */
  answerIn(failure: unknown): ApiError | undefined {
    const isAnswer = failure instanceof ApiError && failure.answered && !!failure.status;
    return isAnswer && !this.lacksLogin(failure) ? failure : undefined;
  }

  /** It speaks of the login alone: the next one comes first. */
  lacksLogin(failure: unknown): boolean {
    return !this.currentUser.isAuthenticated() || (failure instanceof ApiError && failure.status === 401);
  }
}
