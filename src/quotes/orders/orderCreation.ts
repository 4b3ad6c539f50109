/** No screen uses this file yet. */

import { fetchDefaultOperatingCompany, readMultiEntity } from '@/accounting/entities/operatingCompanies';
import { getOperatingCompaniesForSuppliers } from '@/accounting/entities/supplierEntities';
import { supabase } from '@/app/backend/client';
import { commitOnce } from '@/app/backend/commit/commitRecord';
import { absent, insert, update, type Write } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { readBack } from '@/app/backend/requests';
import { tenantToday } from '@/app/company/tenantClock';
import { sumBy } from '@/ui/amounts/sums';
import type { SalesOrderItemRecord, SalesOrderRecord } from './orderRecords';
import { fetchSalesOrderById } from './orders';

/**
 * The caller gives what was agreed for a line, never its amounts: those come from `priceLine`.
 * Only name, quantity and unit price are required, and a missing discount or tax percentage counts
 * as 0.
 */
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

interface OrderCreateInput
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
  /**
   * Becomes the id of the order's row and is also the key under which `commitOnce` runs. A caller
   * that may send the same order again has to pass the same id, because each call without one
   * makes a new id.
   */
  id?: string;
  company_id: string;
  items?: OrderLineInput[];
}

/** The company's next order number, such as "SO-2026-00042", and the write that takes it. */
async function drawOrderNumber(company_id: string): Promise<{ order_number: string; taken: Write[] }> {
  // The same pair finds the counter, states that none exists and fills the columns of a new one,
  // so the three can't drift apart.
  const match = { company_id, sequence_type: 'sales_order' };
  const { data: counter } = await supabase
    .from('number_sequences')
    .select('id, prefix, current_number')
    .match(match)
    .maybeSingle()
    .throwOnError();
  // The counter holds the number drawn last: 41 gives 42 and "00042". A company without a counter
  // starts at 1, and numbers above 99999 simply grow longer.
  const current_number = (counter?.current_number ?? 0) + 1;
  const digits = String(current_number).padStart(5, '0');
  // Nothing is written here. The caller must commit `taken` together with the order, or the number
  // stays free for the next draw. Each variant carries what was read: the old number in `was`, or
  // that no counter existed, so that two orders drawn at once don't both take the same number.
  return {
    order_number: `${counter?.prefix || 'SO-'}${new Date().getFullYear()}-${digits}`,
    taken: counter
      ? [
          update(
            'number_sequences',
            { id: counter.id },
            {
              set: { current_number, updated_at: nowIso() },
              was: { current_number: counter.current_number },
            },
          ),
        ]
      : [
          absent('number_sequences', match),
          insert('number_sequences', { ...match, prefix: 'SO-', current_number, padding: 5 }),
        ],
  };
}

/** Answers which operating company sells a line; none does in a company without several. */
async function sellerOfLines(companyId: string, items: readonly OrderLineInput[]) {
  // Without several operating companies the answer is null for every line, even for one that names
  // an operating company itself.
  if (!(await readMultiEntity(companyId))) return () => null;
  // Lines often share a supplier, so each id is asked for once, and lines without a supplier add
  // nothing.
  const suppliers = new Set(items.flatMap(({ supplier_id }) => (supplier_id ? [supplier_id] : [])));
  const [bySupplier, fallback] = await Promise.all([
    getOperatingCompaniesForSuppliers([...suppliers]),
    fetchDefaultOperatingCompany(),
  ]);
  // The line's own choice wins, then the operating company of its supplier, then the default one.
  // Null is left when none of the three is there.
  return (line: OrderLineInput) =>
    line.operating_company_id || bySupplier.get(line.supplier_id ?? '') || fallback?.id || null;
}

/**
 * Tax is taken on what remains after the discount. Two pieces at 100 with 10 % off and 5 % tax:
 * gross 200, discount 20, taxable 180, tax 9, final 189. Nothing is rounded here.
 */
function priceLine(line: OrderLineInput) {
  const gross = line.quantity * line.unit_price;
  const discount_amount = (gross * (line.discount_percentage ?? 0)) / 100;
  const taxable_amount = gross - discount_amount;
  const tax_amount = (taxable_amount * (line.tax_percentage ?? 0)) / 100;
  return { discount_amount, taxable_amount, tax_amount, final_price: taxable_amount + tax_amount };
}

/** Writes a draft order with its lines. */
export async function createSalesOrder({
  id = newId(),
  items = [],
  ...input
}: OrderCreateInput): Promise<SalesOrderRecord> {
  const answers = await commitOnce<(SalesOrderRecord | null)[]>(id, { ...input, items }, async () => {
    const [{ order_number, taken }, sellerOf] = await Promise.all([
      drawOrderNumber(input.company_id),
      sellerOfLines(input.company_id, items),
    ]);
    // The order of the spreads matters: the worked-out amounts and the seller replace fields of
    // the same name that came in with the line.
    const lines = items.map((line) => ({
      ...line,
      ...priceLine(line),
      operating_company_id: sellerOf(line),
    }));
    const sum = (column: 'discount_amount' | 'taxable_amount' | 'tax_amount' | 'final_price') =>
      sumBy(lines, (line) => line[column]);
    // `input` comes first so that the fields below it win. The original price is the gross,
    // regained as taxable plus discount: 180 + 20 = 200 in the example of `priceLine`.
    const order = {
      ...input,
      id,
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
    };
    // The order's row stands before its lines, which point at it through `order_id`.
    return [
      ...taken,
      insert('sales_orders', order),
      ...lines.map((line) =>
        insert('sales_order_items', { ...line, company_id: input.company_id, order_id: id }),
      ),
    ];
  });
  // The answers also hold the rows of the counter and the lines, and may hold nulls, so the order
  // is picked by its id and not by its position.
  const order = answers.find((row) => row?.id === id) as SalesOrderRecord;
  return readBack(fetchSalesOrderById(id, input.company_id), order);
}
