/** The records of a reply: the back office answers with something else when it has none, or with a null among them. */
export const listOf = <T>(reply: unknown): T[] => {
  const rows = Array.isArray(reply) ? (reply as T[]) : [];
  return rows.some((row) => row === null) ? rows.filter((row) => row !== null) : rows;
};

/** What is chosen of a list unless the person says otherwise: the only one, or the one with "S" in the field. */
export const preselected = <T>(options: readonly T[], field: keyof T): T | undefined =>
  options.length === 1 ? options[0] : options.find((option) => option[field] === 'S');
