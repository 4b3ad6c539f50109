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
 * Names what has recorded the entry's money already, as far as anybody can tell: a colleague may have entered it, or a driver may have
 * brought it. Null where there is nothing, and where it can't be read soon: nobody is kept from recording.
 */
export async function recordedAlready(entry: Entry): Promise<string | null> {
  const { companyId, category, form } = entry;
  // What an order or invoice has left to pay is in the form.
  if (form.salesOrderId || form.invoiceId) return null;
  const soon = <Answer>(read: Promise<Answer>) => withTimeout(read, 4_000).catch(() => null);
  const isReceived = category.type === 'receipt' && form.customerId;
  const [same, delivery] = await Promise.all([
    soon(readSame(entry)),
    isReceived && soon(deliveryOfUnsettledCash(companyId, form.customerId, amountOf(form))),
  ]);
  if (same) {
    const { transaction_number, transaction_date, description, status } = same;
    const { label } = STATUS_LOOKS[knownStatus(status)];
    return joined(', ', transaction_number, formatShortDate(transaction_date), description, label);
  }
  return delivery ? `${delivery}, collected at the door. Cashier Settlement records it.` : null;
}

/** The newest entry of the same amount with the same customer, supplier or employee. */
async function readSame({ id, companyId, category, form }: Entry) {
  const { customerId, supplierId, employeeId, vendorBillId, reference } = form;
  const [column, party] = customerId
    ? ['customer_id', customerId]
    : supplierId
      ? ['supplier_id', supplierId]
      : ['employee_id', employeeId];
  if (!party) return null;
  // A bill may wait for weeks after its supplier was paid. Equal amounts that lie further apart are mostly two payments.
  const days = vendorBillId ? 61 : employeeId ? 13 : 6;
  const query = supabase
    .from('transactions')
    .select(
      'transaction_number, transaction_date, description, status, reference_number, sales_order_id, invoice_id, vendor_bill_id',
    )
    .match({ company_id: companyId, transaction_type: category.type, [column]: party })
    // An earlier press of this form may have recorded it without an answer.
    .neq('id', id)
    .gte('transaction_date', shiftIsoDate(tenantToday(), -days))
    .gt('amount', amountOf(form) - smallestCoin() / 2)
    .lt('amount', amountOf(form) + smallestCoin() / 2)
    .order('created_at', { ascending: false });
  // Other payments of a bill are its instalments.
  const rows = await dataOf<TransactionRecord[]>(vendorBillId ? query.is('vendor_bill_id', null) : query);
  const isOther = (row: TransactionRecord) => {
    // For an order or a bill, its number often stands in place of the cheque's.
    const isForDocument = vendorBillId || row.sales_order_id || row.invoice_id || row.vendor_bill_id;
    const [one, other] = [row.reference_number?.trim(), reference.trim()];
    return !isForDocument && one && other && one !== other;
  };
  return rows.find((row) => !VOID_STATUSES.includes(row.status) && !isOther(row));
}
