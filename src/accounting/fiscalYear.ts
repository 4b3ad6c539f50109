/** Fiscal years run from April to March, whatever the company has set. Dates are "YYYY-MM-DD". */
function startYear(date: string): number {
  const [year, month] = date.split('-').map(Number) as [number, number];
  return month < 4 ? year - 1 : year;
}

export const getPeriodFromDate = (date: string) => date.slice(0, 7);

/** The fiscal year's name, as in "2025-26". */
export function getFiscalYearFromDate(date: string): string {
  const year = startYear(date);
  return `${year}-${String(year + 1).slice(-2)}`;
}

/** No screen uses it yet. */
export const fiscalYearStart = (date: string) => `${startYear(date)}-04-01`;
