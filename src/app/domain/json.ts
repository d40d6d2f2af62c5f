/** What a text from outside says as JSON; nothing when there is none or it can't be read. */
export function fromJson(text: string | null | undefined): unknown {
  try {
    return JSON.parse(text ?? '') as unknown;
  } catch {
    return undefined;
  }
}
