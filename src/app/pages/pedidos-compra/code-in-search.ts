import { WritableSignal } from '@angular/core';

/** Whoever has searched reads the next box with the cursor still there: that is no name, and nor is any code after it. */
export function codeInSearch({ target }: Event, term: WritableSignal<string>): string | undefined {
  (target as HTMLElement).blur();
  const [code] = /\d{7,}$/.exec(term()) ?? [];
  if (code) term.set('');
  return code;
}
