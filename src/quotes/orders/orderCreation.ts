import { fetchDefaultOperatingCompany, isMultiEntityEnabled } from '@/accounting/entities/operatingCompanies';
import { getOperatingCompaniesForSuppliers } from '@/accounting/entities/supplierEntities';
import { supabase } from '@/app/backend/client';
import { messageOf } from '@/app/backend/failures';
import { tenantToday } from '@/app/company/tenantClock';
import { sumBy } from '@/ui/amounts/sums';
import type { SalesOrderItemRecord, SalesOrderRecord } from './orderRecords';
import { fetchSalesOrderById } from './orders';

type OrderLineInput = Pick<SalesOrderItemRecord, 'name' | 'quantity' | 'unit_price'> &
  Partial<
    Pick<
      SalesOrderItemRecord,
      | 'product_id'
      | 'custom_product_id'
      | 'sku'
      | 'description'
      | 'cost_price'
      | 'discount_percentage'
      | 'tax_percentage'
      | 'notes'
      | 'supplier_id'
      | 'operating_company_id'
    >
  >;

export interface OrderCreateInput
  extends Partial<
    Pick<
      SalesOrderRecord,
      | 'customer_id'
      | 'order_date'
      | 'business_model_id'
      | 'expected_delivery_date'
      | 'shipping_address'
      | 'notes'
      | 'created_by'
    >
  > {
  company_id: string;
  items?: OrderLineInput[];
}

/** Takes the company's next order number, such as "SO-2026-00042". */
async function generateOrderNumber(companyId: string): Promise<string> {
  const { data } = await supabase
    .rpc('next_order_number', { p_company_id: companyId, p_year: new Date().getFullYear() })
    .throwOnError();
  return data;
}

/** Answers which operating company sells a line; none does in a company without several. */
async function sellerOfLines(items: readonly OrderLineInput[]) {
  if (!(await isMultiEntityEnabled())) return () => null;
  const suppliers = new Set(items.flatMap(({ supplier_id }) => (supplier_id ? [supplier_id] : [])));
  const [bySupplier, fallback] = await Promise.all([
    getOperatingCompaniesForSuppliers([...suppliers]),
    fetchDefaultOperatingCompany(),
  ]);
  return (line: OrderLineInput) =>
    line.operating_company_id || bySupplier.get(line.supplier_id ?? '') || fallback?.id || null;
}

function priceLine(line: OrderLineInput) {
  const gross = line.quantity * line.unit_price;
  const discount_amount = (gross * (line.discount_percentage ?? 0)) / 100;
  const taxable_amount = gross - discount_amount;
  const tax_amount = (taxable_amount * (line.tax_percentage ?? 0)) / 100;
  return { discount_amount, taxable_amount, tax_amount, final_price: taxable_amount + tax_amount };
}

/** Writes a draft order with its lines. No order stays behind without them. */
export async function createSalesOrder({
  items = [],
  ...input
}: OrderCreateInput): Promise<SalesOrderRecord> {
  const order_number = await generateOrderNumber(input.company_id);
  const sellerOf = await sellerOfLines(items);
  const lines = items.map((line) => ({ ...line, ...priceLine(line), operating_company_id: sellerOf(line) }));
  const sum = (column: 'discount_amount' | 'taxable_amount' | 'tax_amount' | 'final_price') =>
    sumBy(lines, (line) => line[column]);

  const { data: order } = await supabase
    .from('sales_orders')
    .insert({
      ...input,
      order_number,
      order_date: input.order_date || tenantToday(),
      original_price: sum('taxable_amount') + sum('discount_amount'),
      discount_amount: sum('discount_amount'),
      taxable_amount: sum('taxable_amount'),
      tax_amount: sum('tax_amount'),
      grand_total: sum('final_price'),
      final_price: sum('final_price'),
      status: 'draft',
      payment_status: 'unpaid',
    })
    .select('id, company_id')
    .single()
    .throwOnError();

  if (lines.length) {
    const rows = lines.map((line) => ({ ...line, company_id: order.company_id, order_id: order.id }));
    const { error } = await supabase.from('sales_order_items').insert(rows, { defaultToNull: false });
    if (error) {
      await supabase.from('sales_orders').delete().eq('id', order.id);
      throw new Error(messageOf(error), { cause: error });
    }
  }
  const created = await fetchSalesOrderById(order.id, order.company_id);
  if (!created) throw new Error('Failed to fetch created order');
  return created;
}
