/** What a text from outside says as JSON; nothing when there is none or it can't be read. */
export function fromJson(text: string | null | undefined): unknown {
  try {
    return JSON.parse(text ?? '') as unknown;
  } catch {
    return undefined;
  }
}

/** To the letter, as it is sent: a number isn't the same as its text. */
export const isSame = (one: unknown, other: unknown): boolean =>
  one === other || JSON.stringify(one) === JSON.stringify(other);
