/** A reply as a list: the back office answers with something else when it has nothing. */
export const listOf = <T>(reply: unknown): T[] => (Array.isArray(reply) ? (reply as T[]) : []);

/** What is chosen of a list unless the person says otherwise: the only one, or the one with "S" in the field. */
export const preselected = <T>(options: readonly T[], field: keyof T): T | undefined =>
  options.length === 1 ? options[0] : options.find((option) => option[field] === 'S');
