/** What a factor on a cost does to it: "+15%" for 1.15, "-10%" for 0.9, and nothing for none or 1. */
export function surchargeText(factor: number | null | undefined): string | null {
  if (!factor || factor === 1) return null;
  return `${factor > 1 ? '+' : ''}${Math.round((factor - 1) * 100)}%`;
}
