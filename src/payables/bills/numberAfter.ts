/** What the numbers of a month's bills begin with. */
export const numberPrefix = (today: string) => `BILL-${today.slice(0, 7).replace('-', '')}`;

/** They are compared as numbers: as text, 9999 would stay above 10000. */
export function numberAfter(prefix: string, taken: string[]): string {
  const highest = taken.reduce(
    (most, number) => Math.max(most, Number(/-(\d+)$/.exec(number.slice(prefix.length))?.[1] ?? 0)),
    0,
  );
  return `${prefix}-${String(highest + 1).padStart(4, '0')}`;
}
