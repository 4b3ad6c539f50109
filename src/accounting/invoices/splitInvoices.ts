/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { always, commit } from '@/app/backend/commit/commit';
import { insert } from '@/app/backend/commit/writes';
import { trying } from '@/app/backend/requests';
import { tenantToday } from '@/app/company/tenantClock';
import { readMultiEntity } from '../entities/operatingCompanies';
import { generateOCInvoiceNumber, getOCInvoiceDetails } from '../entities/operatingCompanyFigures';
import type { InvoiceRecord } from '../records';
import { generateInvoiceNumber, numberIsFree } from './invoiceNumbers';
import { createInvoice } from './invoices';
import { invoiceAmounts, type OrderLine, splitByOperatingCompany } from './orderShares';
import { getSalesOrderDetails } from './orderToInvoice';

type Order = NonNullable<Awaited<ReturnType<typeof getSalesOrderDetails>>>;

/**
 * Invoices a sales order from its lines: one invoice for each operating company that sells a part of it, or a single one when
 * the company runs none.
 */
export async function generateSplitInvoices(
  orderId: string,
  createdBy?: string | null,
): Promise<InvoiceRecord[]> {
  const order = await getSalesOrderDetails(orderId);
  if (!order) throw new Error('Sales order not found');
  const isSplit = await readMultiEntity(order.company_id);
  const lines = await readLines(orderId);
  if (!lines.length) throw new Error('No items found for sales order');

  if (!isSplit) {
    const invoice = await createInvoice({
      ...invoiceAmounts(lines),
      company_id: order.company_id,
      sales_order_id: orderId,
      customer_id: order.customer_id,
      customer_name: order.customer_name,
      invoice_date: order.order_date,
      created_by: createdBy,
    });
    return [invoice];
  }
  const shares = [...splitByOperatingCompany(lines)];
  const press = { on: ['sales_orders', orderId], typed: 'split invoices', counts: always } as const;
  const answers = await trying('create invoice', () =>
    commit<(InvoiceRecord | null)[]>(press, async () => {
      const rows = await invoiceShares(order, shares, createdBy);
      return rows.flatMap((row) => [
        numberIsFree(row.company_id, row.invoice_number),
        insert('invoices', row),
      ]);
    }),
  );
  return answers.filter((invoice) => invoice !== null);
}

async function readLines(orderId: string): Promise<OrderLine[]> {
  const { data } = await supabase
    .from('sales_order_items')
    .select('operating_company_id, taxable_amount, discount_amount, tax_amount, final_price')
    .eq('order_id', orderId)
    .order('created_at')
    .order('id');
  return data ?? [];
}

async function invoiceShares(
  order: Order,
  shares: [string | null, OrderLine[]][],
  createdBy?: string | null,
) {
  return Promise.all(
    shares.map(async ([operatingCompanyId, lines]) => {
      const [issuer, invoice_number] = await Promise.all([
        operatingCompanyId && getOCInvoiceDetails(operatingCompanyId),
        operatingCompanyId
          ? generateOCInvoiceNumber(operatingCompanyId)
          : generateInvoiceNumber(order.company_id),
      ]);
      return {
        ...invoiceAmounts(lines),
        company_id: order.company_id,
        invoice_number,
        invoice_date: order.order_date || tenantToday(),
        parent_sales_order_id: order.id,
        customer_id: order.customer_id,
        customer_name: order.customer_name,
        paid_amount: 0,
        waived_amount: 0,
        status: 'unpaid' as const,
        notes: `Invoice for ${lines.length} item(s) from order`,
        created_by: createdBy ?? null,
        operating_company_id: operatingCompanyId,
        gstin: issuer ? issuer.gstin : null,
        place_of_supply: issuer ? issuer.state : null,
        invoice_type: 'regular',
      };
    }),
  );
}
