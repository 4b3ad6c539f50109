import { supabase } from '@/app/backend/client';
import { processTransactionCOA } from '../chart/chartBalances';
import { contraActionOf, isCustomerReceipt } from '../chart/chartMoves';
import { fetchDefaultOperatingCompany } from '../entities/operatingCompanies';
import { handlePaymentForOrder } from '../invoices/invoicePayments';
import { syncOrderPaymentStatus } from '../invoices/orderInvoices';
import type { TransactionRecord } from '../records';

/** What the caller of a posting fills in; the engine and the backend add the rest. */
export type NewTransaction = Partial<Omit<TransactionRecord, 'id'>> &
  Pick<TransactionRecord, 'company_id' | 'transaction_type' | 'amount'>;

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

/** Applies a customer's receipt to the order's invoice and answers that invoice; null when nothing was applied. */
export async function applyToInvoice(transaction: NewTransaction, paidAt: string): Promise<string | null> {
  const { sales_order_id, amount, transaction_type, transaction_subtype, customer_id, created_by } =
    transaction;
  const isFromCustomer = transaction_subtype === 'customer_payment' || !!customer_id;
  if (!sales_order_id || !(amount > 0) || transaction_type !== 'receipt' || !isFromCustomer) return null;
  try {
    const { invoiceId, isNew } = await handlePaymentForOrder(
      sales_order_id,
      amount,
      created_by,
      null,
      paidAt,
    );
    console.log(`Transaction linked to ${isNew ? 'new' : 'existing'} invoice: ${invoiceId}`);
    return invoiceId;
  } catch (error) {
    console.error('Error handling invoice for payment:', error);
    return null;
  }
}

/** Moves the balances of both chart accounts by the transaction, or takes it back. */
export async function moveBalances(
  transaction: TransactionRecord,
  action: 'create' | 'update' | 'cancel',
  isMultiEntity: boolean,
  oldAmount?: number,
): Promise<void> {
  const { coa_id, contra_coa_id, amount, transaction_type, transaction_subtype } = transaction;
  if (!coa_id || !amount || !transaction_type) return;
  const contraAction = contraActionOf(transaction);
  if (action === 'create') {
    console.log(
      `createTransaction COA update: type=${transaction_type}, subtype=${transaction_subtype}, isARReceipt=${isCustomerReceipt(transaction_subtype)}, isRefundPayment=${transaction_subtype === 'refund_given'}, contraAction=${contraAction}`,
    );
  }
  const operatingCompanyId = isMultiEntity ? transaction.operating_company_id : null;
  await processTransactionCOA(
    coa_id,
    contra_coa_id,
    amount,
    transaction_type,
    action,
    oldAmount,
    contraAction,
    operatingCompanyId,
  );
}

export async function refreshOrderStatus(orderId: string | null): Promise<void> {
  if (!orderId) return;
  await syncOrderPaymentStatus(orderId).catch((error) =>
    console.error('Error refreshing order payment status:', error),
  );
}
