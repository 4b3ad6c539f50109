/** "BILL-202603", with which all bill numbers of that month begin. */
export const numberPrefix = (today: string) => `BILL-${today.slice(0, 7).replace('-', '')}`;

/** The next number after the highest one taken. Compares numbers and not text, where 9999 would come after 10000. */
export function numberAfter(prefix: string, taken: string[]): string {
  const highest = taken.reduce(
    (most, number) => Math.max(most, Number(/-(\d+)$/.exec(number.slice(prefix.length))?.[1] ?? 0)),
    0,
  );
  return `${prefix}-${String(highest + 1).padStart(4, '0')}`;
}
