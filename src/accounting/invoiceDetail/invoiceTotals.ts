/** No screen uses this file yet. */

import { numberOrZero } from '@/app/backend/looseValues';
import { roundToCents } from '@/ui/amounts/money';
import { roundedSumBy, sumBy } from '@/ui/amounts/sums';
import { normalizeOtherCharges, type OtherCharge } from '../invoices/otherCharges';
import type { InvoiceRecord } from '../records';
import type { SoldLine } from './billMargin';
import type { InvoicedOrder } from './invoiceDetail';

interface InvoiceTotals {
  gross: number;
  discount: number;
  specialDiscount: number;
  tax: number;
  freight: number;
  insurance: number;
  otherCharges: OtherCharge[];
  otherChargesTotal: number;
  total: number;
  /** The sum of the parts above, to be compared with `total`. */
  reconciled: number;
  reconciles: boolean;
}

type InvoiceAmounts = Pick<InvoiceRecord, 'subtotal' | 'discount_amount' | 'tax_amount' | 'total'>;
type OrderCharges = Pick<
  InvoicedOrder,
  'waived_amount' | 'freight_charges' | 'insurance_charges' | 'order_other_charges'
>;

/** How an invoice's total comes about from its order's lines and charges, and whether it adds up. */
export function deriveInvoiceTotals(
  lines: SoldLine[],
  invoice: InvoiceAmounts,
  order: OrderCharges | null,
): InvoiceTotals {
  const sum = (amount: (line: SoldLine) => number) => sumBy(lines, amount);
  const ofLinesOrInvoice = (column: 'discount_amount' | 'tax_amount') => {
    const ofLines = sum((line) => numberOrZero(line[column]));
    return roundToCents(ofLines > 0 ? ofLines : numberOrZero(invoice[column]));
  };
  const gross = roundToCents(
    lines.length
      ? sum((line) => numberOrZero(line.quantity) * numberOrZero(line.unit_price))
      : numberOrZero(invoice.subtotal),
  );
  const discount = ofLinesOrInvoice('discount_amount');
  const tax = ofLinesOrInvoice('tax_amount');
  const specialDiscount = roundToCents(numberOrZero(order?.waived_amount));
  const freight = roundToCents(numberOrZero(order?.freight_charges));
  const insurance = roundToCents(numberOrZero(order?.insurance_charges));
  const otherCharges = normalizeOtherCharges(order?.order_other_charges);
  const otherChargesTotal = roundedSumBy(otherCharges, ({ amount }) => amount);
  const total = roundToCents(numberOrZero(invoice.total));
  const reconciled = roundToCents(
    gross - discount - specialDiscount + tax + freight + insurance + otherChargesTotal,
  );
  return {
    gross,
    discount,
    specialDiscount,
    tax,
    freight,
    insurance,
    otherCharges,
    otherChargesTotal,
    total,
    reconciled,
    reconciles: Math.abs(roundToCents(reconciled - total)) <= 0.01,
  };
}
