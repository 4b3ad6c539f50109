/** No screen uses this file yet. */

import { roundedSumBy } from '@/ui/amounts/sums';
import { groupedBy } from '@/ui/list/groupedBy';

/** A line of a sales order, as far as an invoice adds it up. */
export interface OrderLine {
  operating_company_id: string | null;
  taxable_amount: number | null;
  discount_amount: number | null;
  tax_amount: number | null;
  final_price: number | null;
}

type Amount = 'taxable_amount' | 'discount_amount' | 'tax_amount' | 'final_price';

/** What an invoice over these lines comes to. */
export function invoiceAmounts(lines: OrderLine[]) {
  const sum = (column: Amount) => roundedSumBy(lines, (line) => line[column] || 0);
  return {
    subtotal: sum('taxable_amount'),
    discount_amount: sum('discount_amount'),
    tax_amount: sum('tax_amount'),
    total: sum('final_price'),
  };
}

/** The lines of each operating company, in the order of their first lines; those without one belong together too. */
export const splitByOperatingCompany = (lines: OrderLine[]) =>
  groupedBy(lines, (line) => line.operating_company_id || null);
