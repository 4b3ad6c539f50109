/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { call } from '@/app/backend/commit/writes';
import { oneOf } from '@/app/backend/joinedRow';
import { requireCompany } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { dataOf } from '@/app/backend/requests';
import { sumBy } from '@/ui/amounts/sums';
import { groupedBy } from '@/ui/list/groupedBy';
import type { Named } from '../requests';

interface SplitItem extends Named {
  quantity: number;
  unit_price: number;
  final_price: number | null;
  tax_amount: number | null;
}

interface SoldLine extends SplitItem {
  operating_company_id: string | null;
  entity: (Named & { code: string; gstin: string | null }) | null;
}

interface InvoiceSplitGroup {
  operating_company_id: string;
  operating_company_name: string;
  operating_company_code: string;
  gstin: string | null;
  items: SplitItem[];
  subtotal: number;
  tax_amount: number;
  total: number;
}

interface InvoiceSplitRecord {
  id: string;
  company_id: string;
  sales_order_id: string;
}

/** The order's lines by the operating company that sells them. Nothing is written. */
export async function previewInvoiceSplit(orderId: string): Promise<InvoiceSplitGroup[]> {
  const lines = await readAll<SoldLine>(() =>
    supabase
      .from('sales_order_items')
      .select(
        `id, name, quantity, unit_price, final_price, tax_amount, operating_company_id,
         entity:operating_companies(id, name, code, gstin)`,
      )
      .match({ order_id: orderId, company_id: requireCompany() })
      .order('created_at'),
  );
  return [...groupedBy(lines, (line) => line.operating_company_id || 'unassigned')].map(([id, share]) => {
    const issuer = oneOf(share[0]?.entity);
    const tax_amount = sumBy(share, (line) => line.tax_amount);
    // A sold line's final price has its tax in it.
    const total = sumBy(share, (line) => line.final_price);
    return {
      operating_company_id: id,
      operating_company_name: issuer?.name || 'Unassigned',
      operating_company_code: issuer?.code || '-',
      gstin: issuer?.gstin ?? null,
      items: share.map(({ entity, operating_company_id, ...item }) => item),
      subtotal: total - tax_amount,
      tax_amount,
      total,
    };
  });
}

const splitOf = (orderId: string) =>
  supabase.from('invoice_splits').select().match({ sales_order_id: orderId, company_id: requireCompany() });

export const getInvoiceSplit = async (orderId: string) =>
  dataOf<InvoiceSplitRecord | null>(splitOf(orderId).maybeSingle());

export async function executeInvoiceSplit(orderId: string): Promise<InvoiceSplitRecord> {
  // The procedure has no parameter for the company, so it is checked here first.
  await dataOf(
    supabase.from('sales_orders').select('id').match({ id: orderId, company_id: requireCompany() }).single(),
  );
  await commit({ on: ['sales_orders', orderId], typed: 'split' }, [
    call('split_order_to_invoices', { p_sales_order_id: orderId }),
  ]);
  return dataOf(splitOf(orderId).single());
}
