import { roundToCoin } from '@/ui/amounts/money';
import { withoutTraces } from '@/ui/amounts/sums';

export interface BillDiscrepancy {
  field: 'total_amount';
  po_value: number;
  grn_value: number;
  bill_value: number;
  /** The bill less the order. */
  variance: number;
  severity: 'high' | 'medium' | 'low';
}

export interface ThreeWayMatchResult {
  status: 'matched' | 'partial' | 'mismatch';
  po_total: number;
  grn_total: number;
  bill_total: number;
  quantity_match: boolean;
  price_match: boolean;
  total_match: boolean;
  discrepancies: BillDiscrepancy[];
}

/** Whether two totals are equal to the cent. A missing one differs from nothing. */
const totalsAgree = (one: number | null, other: number | null) =>
  one === null || other === null || withoutTraces(Math.abs(one - other)) < 0.01;

/** Compares the totals of order, receipt and bill, all with tax, for the 3-way match. */
export function compareTotals(
  order: number | null,
  receipt: number | null,
  bill: number,
): ThreeWayMatchResult {
  const flags = {
    quantity_match: totalsAgree(order, receipt),
    price_match: totalsAgree(receipt, bill),
    total_match: totalsAgree(order, bill),
  };
  const agreed = Object.values(flags).filter(Boolean).length;
  const [po_value, grn_value] = [roundToCoin(order ?? 0), receipt ?? 0];
  const variance = roundToCoin(bill - po_value);
  const exceeds = (percent: number) => Math.abs(variance) > withoutTraces((po_value * percent) / 100);
  const severity = exceeds(10) ? 'high' : exceeds(5) ? 'medium' : 'low';
  return {
    ...flags,
    status: agreed === 3 ? 'matched' : agreed ? 'partial' : 'mismatch',
    po_total: po_value,
    grn_total: grn_value,
    bill_total: bill,
    discrepancies: flags.total_match
      ? []
      : [{ field: 'total_amount', po_value, grn_value, bill_value: bill, variance, severity }],
  };
}
