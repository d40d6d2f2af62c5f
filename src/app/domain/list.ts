/** A reply as a list: the back office answers with something else when it has nothing. */
export const listOf = <T>(reply: unknown): T[] => (Array.isArray(reply) ? (reply as T[]) : []);
