/** The demo company's clock runs four hours ahead of UTC, all year. */
const AHEAD = 4 * 3_600_000;
const DAY = 24 * 3_600_000;

/** The company's date so many days ago, as "2026-03-31"; a negative number gives a day to come. */
export function day(daysAgo: number): string {
  return new Date(Date.now() + AHEAD - daysAgo * DAY).toISOString().slice(0, 10);
}

/** The moment when the company's clock showed that time so many days ago. What is to have happened today is never later than now. */
export function moment(daysAgo: number, time: string): string {
  const then = Date.parse(`${day(daysAgo)}T${time}:00Z`) - AHEAD;
  return new Date(daysAgo < 0 ? then : Math.min(then, Date.now())).toISOString();
}
