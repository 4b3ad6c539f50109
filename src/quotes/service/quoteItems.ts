/*
 * Turns the lines of a new quote into inserts for `quote_items`. Supplier names that the lines
 * lack are read first, in one request, because each row stores the name next to the id. Every line
 * then becomes one row, and the inserts go back as a single write that the caller adds to its own
 * commit; nothing is written here.
 */
import { insert, mayFail, type Write } from '@/app/backend/commit/writes';
import { askSuppliersByIds } from '@/inventory/suppliers/supplierLookups';
import type { QuoteLine } from '../quoteRecords';
import { lineAmount, lineTaxable } from '../rules/lineArithmetic';

/** Names for the suppliers that lines carry by id alone. A failed read leaves them out. */
async function readSupplierNames(lines: readonly QuoteLine[]): Promise<Map<string, string>> {
  // Only lines with an id and no name need the lookup, and the set asks for a shared supplier
  // once.
  const ids = new Set(
    lines.flatMap((line) => (line.supplier_id && !line.supplier_name ? [line.supplier_id] : [])),
  );
  if (!ids.size) return new Map();
  const { data } = await askSuppliersByIds([...ids]);
  // After a failed read `data` is empty, so the map is too and `supplier_name` ends up null.
  return new Map((data ?? []).map(({ id, name }) => [id, name]));
}

/**
 * A text such as "Rounded corners" becomes `{ notes: 'Rounded corners' }`; an object passes
 * unchanged, and an empty text becomes null.
 */
const specificationsOf = ({ specifications }: QuoteLine) =>
  typeof specifications === 'string' && specifications ? { notes: specifications } : specifications || null;

/**
 * The `||` fallbacks also turn empty texts into null. A line without a `product_id` counts as
 * custom even when `is_custom` is false.
 */
const itemRow = (
  companyId: string,
  quoteId: string,
  line: QuoteLine,
  supplierNames: Map<string, string>,
) => ({
  company_id: companyId,
  quote_id: quoteId,
  product_id: line.product_id || null,
  custom_product_id: line.custom_product_id || null,
  is_custom: line.is_custom === true || !!line.custom_product_id || !line.product_id,
  name: line.name,
  sku: line.sku || null,
  description: line.description || null,
  quantity: line.quantity,
  unit_price: line.unit_price,
  cost_price: line.cost_price || 0,
  discount_percentage: line.discount_percentage || 0,
  discount_amount: line.discount_amount || 0,
  tax_percentage: line.tax_percentage || 0,
  tax_amount: line.tax_amount || 0,
  taxable_amount: lineTaxable(line),
  final_price: lineAmount(line),
  supplier_id: line.supplier_id || null,
  supplier_name: line.supplier_name || supplierNames.get(line.supplier_id ?? '') || null,
  category_id: line.category_id || null,
  subcategory_id: line.subcategory_id || null,
  material_id: line.material_id || null,
  finish_id: line.finish_id || null,
  color: line.color || null,
  dimensions: line.dimensions || null,
  specifications: specificationsOf(line),
  custom_instructions: line.custom_instructions || null,
  estimated_delivery_days: line.estimated_delivery_days || null,
});

/** Copies the lines of a new quote into `quote_items`. The quote stands without them, so they may be refused. */
export async function copiesOfLines(
  companyId: string,
  quoteId: string,
  lines: readonly QuoteLine[],
): Promise<Write[]> {
  if (!lines.length) return [];
  const supplierNames = await readSupplierNames(lines);
  return [
    mayFail(lines.map((line) => insert('quote_items', itemRow(companyId, quoteId, line, supplierNames)))),
  ];
}
