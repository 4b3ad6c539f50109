import { supabase } from '@/app/backend/client';
import { isPassing } from '@/app/backend/failures';
import { processTransactionCOA } from '../chart/chartBalances';
import { contraActionOf, isCustomerReceipt } from '../chart/chartMoves';
import { fetchDefaultOperatingCompany } from '../entities/operatingCompanies';
import { handlePaymentForInvoice, handlePaymentForOrder } from '../invoices/invoicePayments';
import { syncOrderPaymentStatus } from '../invoices/orderInvoices';
import { createShadowJournalFromTransaction } from '../journal/shadowJournal';
import type { TransactionRecord } from '../records';

/** What the caller of a posting fills in; the engine and the backend add the rest. */
export type NewTransaction = Partial<TransactionRecord> &
  Pick<TransactionRecord, 'id' | 'company_id' | 'transaction_type' | 'amount'>;

/** A refund belongs to the operating company that sold most of its order, everything else to the default one. */
export async function chooseOperatingCompany(transaction: NewTransaction): Promise<string | null> {
  if (transaction.transaction_subtype === 'refund_given' && transaction.sales_order_id) {
    const { data } = await supabase
      .from('sales_order_items')
      .select('operating_company_id')
      .eq('order_id', transaction.sales_order_id)
      .not('operating_company_id', 'is', null)
      .order('final_price', { ascending: false, nullsFirst: false })
      .limit(1)
      .retry(true);
    const seller = data?.[0]?.operating_company_id;
    if (seller) {
      console.log(`Multi-entity: Auto-assigned OC ${seller} from sales order`);
      return seller;
    }
  }
  const fallback = await fetchDefaultOperatingCompany();
  if (fallback) console.log(`Multi-entity: Using default OC ${fallback.id}`);
  return fallback?.id ?? null;
}

/**
 * Applies a customer's receipt to the invoice that it names, else to one of its order's, and answers the invoice that the row is
 * to carry: null when it was refused. Throws without a network: the receipt would be recorded and the customer still owe it.
 */
export async function applyToInvoice(transaction: NewTransaction, changeId: string): Promise<string | null> {
  const { sales_order_id, amount, transaction_type, transaction_subtype, customer_id, created_by } =
    transaction;
  const isFromCustomer = transaction_subtype === 'customer_payment' || !!customer_id;
  const named = transaction.invoice_id ?? null;
  if (!(amount > 0) || transaction_type !== 'receipt' || !isFromCustomer) return named;
  try {
    if (named) {
      await handlePaymentForInvoice(transaction.company_id, named, amount, changeId);
      return named;
    }
    if (!sales_order_id) return null;
    const { invoiceId, isNew } = await handlePaymentForOrder(
      sales_order_id,
      amount,
      created_by,
      null,
      changeId,
    );
    console.log(`Transaction linked to ${isNew ? 'new' : 'existing'} invoice: ${invoiceId}`);
    return invoiceId;
  } catch (error) {
    if (isPassing(error)) throw error;
    console.error('Error handling invoice for payment:', error);
    return null;
  }
}

/** Moves the balances of both chart accounts by the transaction, or takes it back. False while some of it is owed. */
export async function moveBalances(
  changeId: string,
  transaction: TransactionRecord,
  action: 'create' | 'update' | 'cancel',
  isMultiEntity: boolean,
  oldAmount?: number,
): Promise<boolean> {
  const { coa_id, contra_coa_id, amount, transaction_type, transaction_subtype } = transaction;
  if (!coa_id || !amount || !transaction_type) return true;
  const contraAction = contraActionOf(transaction);
  if (action === 'create') {
    console.log(
      `createTransaction COA update: type=${transaction_type}, subtype=${transaction_subtype}, isARReceipt=${isCustomerReceipt(transaction_subtype)}, isRefundPayment=${transaction_subtype === 'refund_given'}, contraAction=${contraAction}`,
    );
  }
  const operatingCompanyId = isMultiEntity ? transaction.operating_company_id : null;
  return processTransactionCOA(
    coa_id,
    contra_coa_id,
    amount,
    transaction_type,
    action,
    oldAmount,
    contraAction,
    operatingCompanyId,
    changeId,
  );
}

export const refreshOrderStatus = async (orderId: string | null) =>
  !orderId || syncOrderPaymentStatus(orderId);

/** False while the journal is owed. */
export async function writeJournal(
  transaction: TransactionRecord,
  options?: { onlyIfBegun: boolean },
): Promise<boolean> {
  if (!transaction.coa_id || transaction.status !== 'completed') return true;
  const { success, error, isOwed } = await createShadowJournalFromTransaction(transaction, options);
  if (!success) console.error('Failed to create shadow journal:', error);
  return !isOwed;
}
