/** A day as YYYY-MM-DD, which the server writes without separators too; "" for none. */
export function dayOf(date: string | null | undefined): string {
  const [, year, month, day] = /^(\d{4})\D?(\d\d)\D?(\d\d)/.exec(date ?? '') ?? [];
  return Number(year) ? `${year}-${month}-${day}` : '';
}

/** The day on which an order has to be there; "" when that is the day of the order itself. */
export function deliveryDay(day: string | null | undefined, wanted: string | null | undefined): string {
  const ordered = dayOf(day);
  const asked = dayOf(wanted);
  return ordered && asked !== ordered ? asked : '';
}
