import type { ExtractedDocumentData } from '@/payables/records';

/** What the code on a sample invoice holds. */
export interface SampleInvoice {
  vendor: string;
  number: string;
  date: string;
  order?: string;
  currency: string;
  taxPercent: number;
  lines: [description: string, quantity: number, price: number][];
}

const MARK = 'VORKA sample invoice ';

export const codeOf = (invoice: SampleInvoice) => MARK + JSON.stringify(invoice);

/** Reads the code on a sample invoice; null for any other code. Every field is checked, since anybody can print such a code. */
export function invoiceIn(code: string): SampleInvoice | null {
  if (!code.startsWith(MARK)) return null;
  try {
    const invoice: SampleInvoice = JSON.parse(code.slice(MARK.length));
    const { vendor, number, date, order = '', currency, taxPercent, lines } = invoice;
    const texts = [vendor, number, date, order, currency, ...lines.map(([description]) => description)];
    const numbers = [taxPercent, ...lines.flatMap(([, quantity, price]) => [quantity, price])];
    return texts.every((text) => typeof text === 'string') && numbers.every(Number.isFinite) ? invoice : null;
  } catch {
    return null;
  }
}

const cents = (amount: number) => Math.round(Number((amount * 100).toFixed(6))) / 100;

export function fieldsOf({ vendor, number, date, order, currency, taxPercent, lines }: SampleInvoice) {
  const line_items = lines.map(([description, quantity, unit_price]) => ({
    description,
    quantity,
    unit_price,
    tax_percent: taxPercent,
    line_total: cents(quantity * unit_price),
  }));
  const subtotal = cents(line_items.reduce((sum, line) => sum + line.line_total, 0));
  const tax_amount = cents((subtotal * taxPercent) / 100);
  return {
    vendor_name: vendor,
    invoice_number: number,
    invoice_date: date,
    po_number: order,
    currency,
    subtotal,
    tax_amount,
    total_amount: cents(subtotal + tax_amount),
    line_items,
  } satisfies ExtractedDocumentData;
}
