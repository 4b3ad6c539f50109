import type { ProductOption, QuoteLine } from '@/quotes/quoteRecords';
import { roundToCents } from '@/ui/amounts/money';
import { defaultUnitPrice } from '../rules/discountLimits';
import { lineDiscount, recalcItem } from '../rules/lineArithmetic';

/** A line that somebody writes by hand; it is made to order until a catalogue product takes its place. */
export const newLine = (): QuoteLine => ({
  name: '',
  is_custom: true,
  product_id: null,
  quantity: 1,
  unit_price: 0,
  discount_amount: 0,
  discount_percentage: 0,
  tax_percentage: 0,
  tax_amount: 0,
  total: 0,
});

const codeOf = (text: string) =>
  text
    .toUpperCase()
    .replace(/[^A-Z0-9]/g, '')
    .slice(0, 10);

/** "CSTM-ACMEFURNIT-OAKTABLE-0042" */
function madeToOrderSku(name: string, supplierName?: string | null): string {
  const digits = String(Math.floor(Math.random() * 10_000)).padStart(4, '0');
  return `CSTM-${codeOf(supplierName || 'CUSTOM')}-${codeOf(name)}-${digits}`;
}

const withSku = (line: QuoteLine): QuoteLine =>
  line.is_custom && line.name.trim() ? { ...line, sku: madeToOrderSku(line.name, line.supplier_name) } : line;

export const renameLine = (line: QuoteLine, name: string) => recalcItem(withSku({ ...line, name }));

export const supplyLine = (line: QuoteLine, supplier: { id: string; name: string } | null) =>
  withSku({ ...line, supplier_id: supplier?.id ?? null, supplier_name: supplier?.name ?? null });

/** Puts a catalogue product into the line. What was to be made to order is not bought any more. */
export const fillLine = (line: QuoteLine, product: ProductOption): QuoteLine =>
  recalcItem({
    ...line,
    name: product.name,
    is_custom: false,
    product_id: product.id,
    sku: product.sku,
    description: null,
    unit_price: defaultUnitPrice(product),
    cost_price: product.cost_price ?? 0,
    tax_percentage: product.tax_rate ?? 0,
    supplier_id: product.supplier_id,
    supplier_name: product.supplier_name,
    custom_product_id: null,
    category_id: null,
    subcategory_id: null,
    material_id: null,
    finish_id: null,
    color: null,
    dimensions: null,
    specifications: null,
    custom_instructions: null,
    estimated_delivery_days: null,
  });

/** The discount per unit: the typed amount, or the amount that a percentage comes to, rounded to cents. */
export const discountPerUnit = (line: QuoteLine) =>
  line.discount_percentage
    ? roundToCents(lineDiscount({ ...line, quantity: 1 }))
    : (line.discount_amount ?? 0);

export const LINE_NUMBERS = {
  quantity: (line: QuoteLine, quantity: number) => recalcItem({ ...line, quantity }),
  unitPrice: (line: QuoteLine, unit_price: number) => recalcItem({ ...line, unit_price }),
  tax: (line: QuoteLine, percentage: number) =>
    recalcItem({ ...line, tax_percentage: Math.min(percentage, 100) }),
  /** A typed amount replaces the percentage that the line may have had. */
  discount: (line: QuoteLine, discount_amount: number) =>
    recalcItem({ ...line, discount_amount, discount_percentage: 0 }),
} as const;
