/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';
import type { TransactionRecord } from '../records';
import { type Columns, customerColumns, supplierColumns } from './ledgerColumns';
import { type NumberedPage, numberedPage, type PageNumber } from './numberedPages';

/**
 * Both dates are inclusive, and a bound that is null, empty or left out leaves that side open.
 * Without a page number, ledgerPage gives page 1 with 50 entries.
 */
interface LedgerFilters extends PageNumber {
  companyId: string;
  startDate?: string | null;
  endDate?: string | null;
}

/**
 * A transaction with the linked rows that the select embeds under these aliases, each null where
 * nothing is linked. The sales order is optional because only the customer's query asks for it.
 */
interface Transaction extends TransactionRecord {
  account: { account_name: string } | null;
  coa: { account_code: string; account_name: string } | null;
  party: { name: string | null } | null;
  sales_order?: { order_number: string; grand_total: number | null } | null;
}

/** One transaction on a customer's or supplier's ledger. */
interface PartyLedgerEntry extends Columns {
  id: string;
  date: string;
  entry_number: string;
  entry_type: TransactionRecord['transaction_type'];
  entry_subtype: string | null;
  account_id: string | null;
  account_name: string;
  coa_code: string | null;
  coa_name: string | null;
  party_name: string | null;
  payment_method: string | null;
  reference: string | null;
  /**
   * The transaction's own text, or a fixed wording by its type when it has none.
   */
  description: string;
  /**
   * Debits less credits from the first entry of the ledger up to and including this one, not just
   * from the top of the page.
   */
  balance: number;
  status: TransactionRecord['status'];
}

/**
 * A transaction can point to accounts by account_id and to_account_id, so the embed names the key
 * to follow; without it the backend could not tell which account is meant.
 */
const COLUMNS = `*, account:accounts!transactions_account_id_fkey(account_name),
  coa:chart_of_accounts!coa_id(account_code, account_name)`;

/** What a customer was charged and paid, oldest first, with the balance over all entries. Empty when the read fails. */
export async function fetchCustomerLedger({
  customerId,
  ...filters
}: LedgerFilters & { customerId: string }): Promise<NumberedPage<PartyLedgerEntry>> {
  console.log('Fetching customer ledger:', customerId);
  const columns = `${COLUMNS}, party:customers(name), sales_order:sales_orders(order_number, grand_total)`;
  // The order's number goes before the transaction's own reference, and an empty string counts as
  // missing in both.
  return ledgerPage(filters, await read(filters, columns, 'customer_id', customerId), (transaction) => ({
    ...customerColumns(transaction),
    reference: transaction.sales_order?.order_number || transaction.reference_number,
    description: transaction.transaction_type === 'receipt' ? 'Customer Receipt' : 'Payment',
  }));
}

/** The same for a supplier. */
export async function fetchSupplierLedger({
  supplierId,
  ...filters
}: LedgerFilters & { supplierId: string }): Promise<NumberedPage<PartyLedgerEntry>> {
  console.log('Fetching supplier ledger:', supplierId);
  const columns = `${COLUMNS}, party:suppliers(name)`;
  return ledgerPage(filters, await read(filters, columns, 'supplier_id', supplierId), (transaction) => ({
    ...supplierColumns(transaction),
    reference: transaction.reference_number,
    description: `Supplier ${transaction.transaction_type === 'payment' ? 'Payment' : 'Receipt'}`,
  }));
}

/**
 * Reads the whole ledger between the dates, not one page, since the balance of an entry depends on
 * all those before it.
 */
async function read(
  { companyId, startDate, endDate }: LedgerFilters,
  columns: string,
  party: 'customer_id' | 'supplier_id',
  partyId: string,
): Promise<Transaction[]> {
  try {
    return await readAll<Transaction>(() => {
      // The party's column is chosen by the caller, which lets both ledgers share this query. The
      // company is matched as well, so a party's id alone finds nothing in another company.
      let query = supabase
        .from('transactions')
        .select(columns)
        .match({ company_id: companyId, [party]: partyId })
        .neq('status', 'cancelled');
      if (startDate) query = query.gte('transaction_date', startDate);
      if (endDate) query = query.lte('transaction_date', endDate);
      // The running balance is summed in exactly this order, so changing the sort changes the
      // balance shown on each entry.
      return query.order('transaction_date').order('created_at');
    });
  } catch (error) {
    console.error('Error fetching transactions:', error);
    return [];
  }
}

/**
 * The columns in which the customer's and the supplier's ledgers differ; ledgerPage fills in the
 * rest alike for both.
 */
type OwnPart = Pick<PartyLedgerEntry, 'debit' | 'credit' | 'reference' | 'description'>;

function ledgerPage(
  { page = 1, pageSize = 50 }: PageNumber,
  transactions: Transaction[],
  ownPart: (transaction: Transaction) => OwnPart,
): NumberedPage<PartyLedgerEntry> {
  let balance = 0;
  // The callback adds to the balance outside it, so it must run once over every transaction, in
  // order, before the page is cut out. Slicing first would start each page from 0.
  const entries = transactions.map((transaction): PartyLedgerEntry => {
    // Its description is only a fallback: the later key in the object below overrides the one that
    // is spread in.
    const part = ownPart(transaction);
    // With 1100 receipts credited at 1 each the balance stands at -1100, and a payment debited at
    // 50 then brings it to -1050.
    balance += part.debit - part.credit;
    return {
      id: transaction.id,
      date: transaction.transaction_date,
      entry_number: transaction.transaction_number,
      entry_type: transaction.transaction_type,
      entry_subtype: transaction.transaction_subtype,
      account_id: transaction.account_id,
      account_name: transaction.account?.account_name ?? 'Unknown',
      coa_code: transaction.coa?.account_code ?? null,
      coa_name: transaction.coa?.account_name ?? null,
      party_name: transaction.party?.name ?? null,
      payment_method: transaction.payment_method,
      ...part,
      description: transaction.description || part.description,
      balance,
      status: transaction.status,
    };
  });
  // Page 3 of 50 starts at index 100. A page past the end comes out empty, while the total and the
  // page count still tell the ledger's real length.
  const first = (page - 1) * pageSize;
  return numberedPage(entries.slice(first, first + pageSize), entries.length, page, pageSize);
}
