import { oneOf } from '@/app/backend/joinedRow';
import { numberOrZero } from '@/app/backend/looseValues';
import { occursIn } from '@/ui/words';
import { countAttachments, knownStatus, type ListedTransaction } from '../transactionRows';

export const effectiveSubtype = (subtype: string | null | undefined, type: string | undefined) =>
  subtype || (type === 'receipt' ? 'other_receipt' : 'other_payment');

export type PaymentListItem = ReturnType<typeof transformTransactionRow>;

export function transformTransactionRow(row: ListedTransaction) {
  const customer = oneOf(row.customer)?.name;
  const supplier = oneOf(row.supplier)?.name;
  return {
    id: row.id,
    transaction_number: row.transaction_number || '—',
    direction: row.transaction_type === 'receipt' ? 'received' : 'made',
    subtype: effectiveSubtype(row.transaction_subtype, row.transaction_type),
    status: knownStatus(row.status),
    amount: numberOrZero(row.amount),
    payment_method: row.payment_method,
    payment_date: row.transaction_date,
    reference_number: row.reference_number,
    description: row.description,
    notes: row.notes,
    entity_type: customer ? 'customer' : supplier ? 'vendor' : null,
    entity_name: customer || supplier || null,
    invoice_number: oneOf(row.invoice)?.invoice_number || null,
    account_name: oneOf(row.account)?.account_name || null,
    has_attachment: countAttachments(row.attachments) > 0,
    created_at: row.created_at,
  } as const;
}

/** No screen uses it yet. */
export const matchesSearch = (item: PaymentListItem, search: string) =>
  occursIn(
    search,
    item.transaction_number,
    item.reference_number,
    item.entity_name,
    item.description,
    item.invoice_number,
  );
