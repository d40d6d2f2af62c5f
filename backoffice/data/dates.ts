/** The local date so many days from now, as YYYY-MM-DD. */
export function day(offset = 0): string {
  const date = new Date();
  date.setDate(date.getDate() + offset);
  return [date.getFullYear(), date.getMonth() + 1, date.getDate()]
    .map((part) => String(part).padStart(2, '0'))
    .join('-');
}

/** The local time as HH:MM:SS. */
export const time = (): string => new Date().toTimeString().slice(0, 8);

/** The next day on which providers deliver: no Saturday, no Sunday. */
export function nextWorkingDay(): string {
  const weekday = new Date().getDay();
  return day(weekday === 5 ? 3 : weekday === 6 ? 2 : 1);
}

/** The local date and time so many minutes from now, as YYYY-MM-DD HH:MM:SS. */
export function moment(minutes = 0): string {
  const date = new Date(Date.now() + minutes * 60_000);
  const local = new Date(date.getTime() - date.getTimezoneOffset() * 60_000);
  return local.toISOString().slice(0, 19).replace('T', ' ');
}
