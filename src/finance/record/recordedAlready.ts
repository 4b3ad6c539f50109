import type { TransactionRecord } from '@/accounting/records';
import { supabase } from '@/app/backend/client';
import { dataOf, withTimeout } from '@/app/backend/requests';
import { shiftIsoDate, tenantToday } from '@/app/company/tenantClock';
import { deliveryOfUnsettledCash } from '@/deliveries/settlement/unsettledCash';
import { smallestCoin } from '@/ui/amounts/money';
import { formatShortDate } from '@/ui/time/dates';
import { STATUS_LOOKS } from '../transactionLooks';
import { knownStatus, VOID_STATUSES } from '../transactionRows';
import { amountOf, joined } from './form';
import type { Entry } from './submission';

/**
 * Tells what has recorded the entry's money already, as far as anybody can tell: a colleague may have entered it, or a driver may have
 * brought it. Null where there is nothing, and where it can't be read soon: nobody is kept from recording.
 */
export async function recordedAlready(entry: Entry): Promise<string | null> {
  const { companyId, category, form } = entry;
  const soon = <Answer>(read: Promise<Answer>) => withTimeout(read, 4_000).catch(() => null);
  // Cash that a driver has taken for an order or invoice is off the balance that the form shows.
  const mayBeWithDriver =
    category.type === 'receipt' && form.customerId && !form.salesOrderId && !form.invoiceId;
  const [same, delivery] = await Promise.all([
    soon(readSame(entry)),
    mayBeWithDriver && soon(deliveryOfUnsettledCash(companyId, form.customerId, amountOf(form))),
  ]);
  const lines = same?.map(({ transaction_number, transaction_date, description, status }) =>
    joined(
      ', ',
      transaction_number,
      formatShortDate(transaction_date),
      description,
      STATUS_LOOKS[knownStatus(status)].label,
    ),
  );
  if (lines?.length) return `The same amount is recorded already:\n\n${lines.join('\n')}`;
  return delivery
    ? `A driver has this amount from the customer (${delivery}). If it is that money, press “Cancel” and settle it in Cashier Settlement.`
    : null;
}

/** The entries of the same amount, newest first, with the same customer, supplier or employee, or for the same invoice of a walk-in. */
async function readSame({ id, companyId, category, form }: Entry) {
  const { customerId, supplierId, employeeId, salesOrderId, invoiceId, vendorBillId, reference } = form;
  const [column, party] = customerId
    ? ['customer_id', customerId]
    : supplierId
      ? ['supplier_id', supplierId]
      : employeeId
        ? ['employee_id', employeeId]
        : ['invoice_id', invoiceId];
  if (!party) return [];
  const daysAgo = (days: number) => shiftIsoDate(tenantToday(), -days);
  const paysSale = salesOrderId || invoiceId;
  // Money may be recorded weeks before anybody names its order or bill. Other equal amounts that lie further apart are mostly two payments.
  const days = paysSale || vendorBillId ? 61 : employeeId ? 13 : 6;
  const query = supabase
    .from('transactions')
    .select(
      'transaction_number, transaction_date, description, status, reference_number, sales_order_id, invoice_id, vendor_bill_id',
    )
    .match({ company_id: companyId, transaction_type: category.type, [column]: party })
    // An earlier press of this form may have recorded it without an answer.
    .neq('id', id)
    .gte('transaction_date', daysAgo(days))
    .gt('amount', amountOf(form) - smallestCoin() / 2)
    .lt('amount', amountOf(form) + smallestCoin() / 2)
    .order('created_at', { ascending: false });
  // Other payments of a bill are its instalments.
  const rows = await dataOf<TransactionRecord[]>(vendorBillId ? query.is('vendor_bill_id', null) : query);
  const isOther = (row: TransactionRecord) => {
    const paidSale = row.sales_order_id || row.invoice_id;
    // Equal instalments of an order lie further apart.
    if (paidSale && row.transaction_date < daysAgo(6)) return true;
    // A cheque's leading zeros are often left out.
    const [one, other] = [row.reference_number, reference].map((number) => number?.trim().replace(/^0+/, ''));
    // For a bill, its number often stands in place of the cheque's.
    if (!one || !other || one === other || vendorBillId || row.vendor_bill_id) return false;
    // For an order or invoice, the form fills in its number, such as "SO-…" or "INV-…". A cheque's is of digits alone.
    const areCheques = [one, other].every((number) => /^\d+$/.test(number));
    return areCheques || !(paysSale || paidSale);
  };
  return rows.filter((row) => !VOID_STATUSES.includes(row.status) && !isOther(row));
}
