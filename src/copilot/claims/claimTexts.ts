import type { ClaimAudit, ClaimEvidence } from '@/app/assistant/assistantRecords';
import { groupedFigure } from '@/ui/amounts/money';
import { dayAndMonth, dayMonthYear, dayOf, formatTime } from '@/ui/time/dates';

type Claim = ClaimAudit['claim'];

/** The records that a figure is added up from. Where rows are nested, those without a parent are only headings. */
export function leafEvidence(audit?: Pick<ClaimAudit, 'evidence'> | null): ClaimEvidence[] {
  const rows = audit?.evidence ?? [];
  const leaves = rows.filter(({ parentId }) => parentId);
  return leaves.length ? leaves : rows;
}

const inLakhs = (amount: number) => groupedFigure(Number(amount), 'INR', 2);

/** Formats an amount in the claim's own currency, which may differ from the company's present one. */
export function claimValue({ value, unit }: Pick<Claim, 'value' | 'unit'>): string {
  if (unit === 'INR') return `₹${inLakhs(value)}`;
  return unit === 'count' ? Number(value).toLocaleString() : `${value} ${unit}`;
}

export function evidenceAmount(amount: number | null | undefined, unit: string): string | null {
  if (amount === null || amount === undefined) return null;
  if (unit === 'INR') return `₹${inLakhs(amount)}`;
  return unit === 'AED' ? `${inLakhs(amount)} AED` : null;
}

export function claimDay(text: string, write = dayMonthYear): string {
  const day = dayOf(text.slice(0, 10));
  return day ? write(day) : text;
}

export function claimPeriod({ periodStart: start, periodEnd: end }: Partial<Claim>): string | null {
  if (!start || !end) return null;
  if (start === end) return `On ${claimDay(start)}`;
  const isOneYear = start.slice(0, 4) === end.slice(0, 4);
  return `${claimDay(start, isOneYear ? dayAndMonth : dayMonthYear)} – ${claimDay(end)}`;
}

/** A record's reference, left out where a person could make nothing of it. */
export const referenceOf = ({ sourceRef, label }: Pick<ClaimEvidence, 'sourceRef' | 'label'>) =>
  sourceRef && sourceRef !== label && !/^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i.test(sourceRef)
    ? sourceRef
    : null;

export const records = (count: number) => (count === 1 ? 'record' : 'records');

/** "5 Mar 2024, 4:05 pm" */
export function savedOn(instant: string): string {
  const time = formatTime(instant);
  return time ? `${dayMonthYear(new Date(instant))}, ${time.toLowerCase()}` : instant;
}
