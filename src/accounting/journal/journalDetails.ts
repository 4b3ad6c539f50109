import { supabase } from '@/app/backend/client';
import { isPassing } from '@/app/backend/failures';
import { readCompanyColumns } from '@/app/company/companyRow';
import { DEFAULT_CURRENCY } from '@/app/company/tenantCurrency';
import { findWorkerName } from '@/workforce/workers/workers';
import type { TransactionRecord } from '../records';
import type { JournalAccount, JournalDocument, JournalParty } from './journalRows';

type Party = Partial<Pick<TransactionRecord, 'customer_id' | 'supplier_id' | 'employee_id'>>;
type Documents = Partial<
  Pick<TransactionRecord, 'sales_order_id' | 'invoice_id' | 'purchase_order_id' | 'vendor_bill_id'>
>;

/** Null when the row can't be read. Throws without a network: the posting is tried again, and its journal would lack the name for good. */
async function read(
  table: string,
  id: string,
  columns: string,
): Promise<Record<string, string | null> | null> {
  const { data, error } = await supabase
    .from(table)
    .select(columns)
    .eq('id', id)
    .maybeSingle<Record<string, string | null>>();
  if (isPassing(error)) throw error;
  return data;
}

export async function getPartyDetails({
  customer_id,
  supplier_id,
  employee_id,
}: Party): Promise<JournalParty> {
  const party = (type: 'customer' | 'supplier' | 'employee', id: string, name?: string | null) => ({
    party_type: type,
    party_id: id,
    party_name: name || null,
  });
  if (customer_id) {
    return party('customer', customer_id, (await read('customers', customer_id, 'name'))?.name);
  }
  if (supplier_id) {
    return party('supplier', supplier_id, (await read('suppliers', supplier_id, 'name'))?.name);
  }
  if (employee_id) {
    return party('employee', employee_id, await findWorkerName(employee_id));
  }
  return { party_type: null, party_id: null, party_name: null };
}

const DOCUMENTS = [
  ['invoice_id', 'invoice', 'invoices', 'invoice_number'],
  ['sales_order_id', 'sales_order', 'sales_orders', 'order_number'],
  ['purchase_order_id', 'purchase_order', 'purchase_orders', 'po_number'],
  ['vendor_bill_id', 'vendor_bill', 'vendor_bills', 'bill_number'],
] as const;

export async function getSourceDocumentDetails(documents: Documents): Promise<JournalDocument> {
  for (const [link, type, table, number] of DOCUMENTS) {
    const id = documents[link];
    if (!id) continue;
    return {
      source_document_type: type,
      source_document_id: id,
      source_document_number: (await read(table, id, number))?.[number] ?? null,
    };
  }
  return { source_document_type: null, source_document_id: null, source_document_number: null };
}

/** Null only when there is no such account. */
export async function getCOADetails(coaId: string): Promise<JournalAccount | null> {
  const { data } = await supabase
    .from('chart_of_accounts')
    .select('id, account_code, account_name, account_type, normal_balance')
    .eq('id', coaId)
    .maybeSingle()
    .throwOnError();
  return data;
}

export async function getCompanyCurrency(companyId: string): Promise<string> {
  const data = await readCompanyColumns<{ settings: { currency?: string } | null; currency: string | null }>(
    companyId,
    'settings, currency',
  );
  return data?.settings?.currency || data?.currency || DEFAULT_CURRENCY;
}
