/*
 * Turns a joined transaction row into the flat item that the cards show, with missing values
 * filled in. The item's type is derived from the transform, so a field added there is known
 * everywhere.
 */
import { oneOf } from '@/app/backend/joinedRow';
import { numberOrZero } from '@/app/backend/looseValues';
import { keyAsPhrase, occursIn } from '@/ui/words';
import { tally } from '../payments/paymentStats';
import {
  countAttachments,
  knownStatus,
  type ListedTransaction,
  TRANSACTION_STATUS_KEYS,
  VOID_STATUSES,
} from '../transactionRows';

/** No screen uses it yet. */
export const EXPENSE_STATUS_KEYS = TRANSACTION_STATUS_KEYS;
const deriveExpenseStatus = knownStatus;
/**
 * More than a label: categoryVisual compares names with it to choose the neutral colours.
 */
export const UNCATEGORIZED = 'Uncategorized';

export type ExpenseListItem = ReturnType<typeof transformExpenseRow>;

/**
 * Blank text falls through to the next source: with a description of spaces and the notes " Taxi
 * ", the description is "Taxi"; without either, the subtype is put into words. The category's id
 * survives even if the joined category is missing, while its name then becomes "Uncategorized".
 */
export function transformExpenseRow(row: ListedTransaction) {
  const category = oneOf(row.expense_category);
  return {
    id: row.id,
    transaction_number: row.transaction_number || '—',
    transaction_date: row.transaction_date,
    amount: numberOrZero(row.amount),
    status: deriveExpenseStatus(row.status),
    payment_method: row.payment_method,
    description: row.description?.trim() || row.notes?.trim() || keyAsPhrase(row.transaction_subtype),
    reference_number: row.reference_number,
    category_id: category?.id ?? row.expense_category_id ?? null,
    category_name: category?.category_name || UNCATEGORIZED,
    supplier_name: oneOf(row.supplier)?.name || null,
    account_name: oneOf(row.account)?.account_name || null,
    attachment_count: countAttachments(row.attachments),
    created_at: row.created_at,
  };
}

/** No screen uses it yet. */
export const matchesSearch = (item: ExpenseListItem, search: string) =>
  occursIn(search, item.transaction_number, item.description, item.reference_number);

/** No screen uses it yet. How many of the expenses stand, and what they come to. */
export const summarizeExpenses = (items: ExpenseListItem[]) =>
  tally(items.filter(({ status }) => !VOID_STATUSES.includes(status)));
