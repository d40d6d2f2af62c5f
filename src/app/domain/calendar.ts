/** A month as a calendar shows it. */
export interface Month {
  year: number;
  /** From 1 on. */
  month: number;
}

export const monthOf = (day: string): Month => ({
  year: Number(day.slice(0, 4)),
  month: Number(day.slice(5, 7)),
});

/** Its days as YYYY-MM-DD, and the column of the first one, counted from Monday's 1 on. */
export function calendar({ year, month }: Month): { firstColumn: number; days: string[] } {
  const last = new Date(Date.UTC(year, month, 0));
  const count = last.getUTCDate();
  const sundayBased = (last.getUTCDay() - count + 1 + 35) % 7;
  const days = Array.from({ length: count }, (_, index) =>
    [String(year).padStart(4, '0'), two(month), two(index + 1)].join('-'),
  );
  return { firstColumn: sundayBased || 7, days };
}

const two = (part: number) => String(part).padStart(2, '0');
