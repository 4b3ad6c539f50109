import type { ClaimAudit, ClaimEvidence } from '@/app/assistant/assistantRecords';
import { numberOf, numberOrZero } from '@/app/backend/looseValues';
import { getTenantCurrency } from '@/app/company/tenantCurrency';
import { leafEvidence } from '@/copilot/claims/claimTexts';
import { SUPPORTED_CURRENCIES } from '@/ui/amounts/currencies';
import { sumBy } from '@/ui/amounts/sums';
import { MONTHS } from '@/ui/time/dates';

export type Money = (amount: number) => string;

/** Only a currency is money: "45 days" is not. */
export function isMoneyClaim(audit?: ClaimAudit): boolean {
  const unit = audit?.claim.unit;
  return unit === getTenantCurrency() || SUPPORTED_CURRENCIES.some(({ code }) => code === unit);
}

/** Whether only a part of the records is known, so that shares and months can't be worked out. */
export const isSample = ({ claim }: ClaimAudit) => claim.evidenceStatus === 'PARTIAL';

/** The rows with a positive amount, the largest first. */
export const largestFirst = <Row extends Pick<ClaimEvidence, 'amount'>>(rows: Row[]) =>
  rows
    .map((row) => ({ ...row, amount: numberOrZero(row.amount) }))
    .filter(({ amount }) => amount > 0)
    .sort((a, b) => b.amount - a.amount);

/** The share of the `n` largest amounts in the sum, from 0 to 1. Null with fewer than two amounts. */
export function topShare(rows: Pick<ClaimEvidence, 'amount'>[], n = 5): number | null {
  const amounts = largestFirst(rows).map(({ amount }) => amount);
  const sum = (part: number[]) => sumBy(part, Number);
  return amounts.length < 2 ? null : Math.min(1, sum(amounts.slice(0, n)) / sum(amounts));
}

/** The latest seven months that have records, the oldest first. */
export function monthCounts(rows: ClaimEvidence[]) {
  const counts = new Map<string, number>();
  for (const { effectiveDate } of rows) {
    const month = /^\d{4}-\d{2}/.exec(effectiveDate ?? '')?.[0];
    if (month) counts.set(month, (counts.get(month) ?? 0) + 1);
  }
  return [...counts]
    .sort(([a], [b]) => (a < b ? -1 : 1))
    .slice(-7)
    .map(([month, count]) => ({
      month,
      count,
      label: MONTHS[Number(month.slice(5)) - 1]?.slice(0, 3) ?? '',
    }));
}

function claimText(audit: ClaimAudit, money: Money): string {
  const { unit } = audit.claim;
  const value = numberOf(audit.claim.value);
  if (value === null) return '—';
  if (isMoneyClaim(audit)) return money(value);
  return unit && unit !== 'count' ? `${value.toLocaleString()} ${unit}` : value.toLocaleString();
}

/** Up to three figures under a card's chart; none of a claim that was withdrawn. */
export function figureCells(metric: string | null, audit: ClaimAudit | undefined, money: Money) {
  if (audit?.retraction) return [];
  const cells = metric ? [{ value: metric, label: 'This highlight' }] : [];
  if (!audit) return cells;
  if (!metric) cells.push({ value: claimText(audit, money), label: audit.claim.label });
  const leaves = leafEvidence(audit);
  if (!leaves.length) return cells;
  cells.push({ value: leaves.length.toLocaleString(), label: 'Records behind it' });

  if (isMoneyClaim(audit) && !isSample(audit)) {
    const share = topShare(leaves);
    if (share !== null) cells.push({ value: `${Math.round(share * 100)}%`, label: 'From the top 5' });
  } else if (audit.claim.evidenceStatus === 'COMPLETE')
    cells.push({ value: 'All', label: 'Every one listed' });
  else cells.push({ value: 'Sample', label: 'Of a larger set' });
  return cells;
}
