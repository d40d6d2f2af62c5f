import { timeStamp } from '../../../../domain/formats';

/** Three, four or six digits: of five nobody knows which one is missing. */
const TIME = /^(?=(?:\d{3,4}|\d{6})$)(\d?\d)(\d\d)(\d\d)?$/;

/** What people type for a time, such as "1305", "9:05" or "130522", as HH:mm:ss. Nothing for what is none. */
export function timeOfDay(typed: string): string | undefined {
  const [, hours = '', minutes = '', seconds = '00'] = TIME.exec(typed.replace(/\D/g, '')) ?? [];
  const isTime = hours && Number(hours) < 24 && Number(minutes) < 60 && Number(seconds) < 60;
  return isTime ? [hours.padStart(2, '0'), minutes, seconds].join(':') : undefined;
}

/** The day after the one a month ago, as YYYY-MM-DD; in a shorter month that one is its last. */
export function afterMonthAgo(now: Date): string {
  const lastOfMonthBefore = new Date(now.getFullYear(), now.getMonth(), 0).getDate();
  const day = Math.min(now.getDate(), lastOfMonthBefore) + 1;
  return timeStamp(new Date(now.getFullYear(), now.getMonth() - 1, day)).slice(0, 10);
}
