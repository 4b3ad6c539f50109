import { roundToCoin } from '@/ui/amounts/money';
import { roundedSumBy } from '@/ui/amounts/sums';
import type { ExtractedDocumentData, ExtractedLine } from '../records';

export interface PricedLine {
  accepted_qty: number | null;
  unit_price: number | null;
  tax_percent: number | null;
  line_total: number | null;
}

export const receiptLineTotal = (line: PricedLine) =>
  roundToCoin(line.line_total ?? (line.accepted_qty ?? 0) * (line.unit_price ?? 0));

/** The amounts of a bill for these receipt lines. Line totals are before tax, and each line has its own tax rate. */
export function receiptAmounts(lines: PricedLine[]) {
  const sum = (of: (line: PricedLine) => number) => roundedSumBy(lines, of);
  const subtotal = sum(receiptLineTotal);
  const tax_amount = sum((line) => (receiptLineTotal(line) * (line.tax_percent ?? 0)) / 100);
  return { subtotal, tax_amount, total_amount: roundToCoin(subtotal + tax_amount) };
}

/** Reviewers correct `line_total`, so it wins over the other names. */
export const extractedLineTotal = (line: ExtractedLine) =>
  roundToCoin(line.line_total ?? line.total ?? line.amount ?? (line.quantity ?? 1) * (line.unit_price ?? 0));

/** A document's figures, of which a missing total or subtotal follows from the others. Null when it has neither. */
export function extractedAmounts({ subtotal, tax_amount, total_amount }: ExtractedDocumentData) {
  if (!total_amount && !subtotal) return null;
  const tax = roundToCoin(tax_amount ?? 0);
  const total = roundToCoin(total_amount || (subtotal ?? 0) + tax);
  return { subtotal: roundToCoin(subtotal || total - tax), tax_amount: tax, total_amount: total };
}
