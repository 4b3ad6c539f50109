import { sumBy } from '@/ui/amounts/sums';
import type { BucketV2Line } from './cartRecords';
import { clampDiscount, discountPercentOf, money } from './lineMoney';

/** A cart line on the screens: the cart, the checkout, and the request for a discount. */
export interface BucketItem {
  id: string;
  /** Null on a made-to-order line. */
  productId: string | null;
  productName: string;
  sku: string;
  quantity: number;
  /** Of one unit. */
  sellingPrice: number;
  discountPercent: number;
  /** Off the whole line. */
  discountAmount: number;
  finalPrice: number;
  requiresApproval: boolean;
  /** The discount limit in percent. The backend tells it with the answer to a change of the line. */
  maxAllowed?: number;
  imageUrl: string | null;
  taxRate: number | null;
  hsnCode: string | null;
  costPrice: number | null;
  supplierId: string | null;
  isCustom: boolean;
  customProductId?: string | null;
  categoryId: string | null;
  subcategoryId: string | null;
  materialId: string | null;
  finishId: string | null;
  color: string | null;
  dimensions: string | null;
  specifications: string | null;
  estimatedDeliveryDays: number | null;
  supplierName: string | null;
  customInstructions?: string;
}

export interface CartTotals {
  subtotal: number;
  totalDiscount: number;
  totalAmount: number;
  requiresApproval: boolean;
}

export function itemOfLine(line: BucketV2Line): BucketItem {
  const spec = line.custom_data;
  return {
    id: line.id,
    productId: line.product_id,
    productName: line.product_name,
    sku: line.sku ?? '',
    quantity: line.quantity,
    sellingPrice: line.unit_price,
    discountPercent: line.discount_percent,
    discountAmount: line.discount_amount,
    finalPrice: line.line_total,
    requiresApproval: line.requires_approval,
    imageUrl: line.image_url,
    taxRate: line.tax_rate,
    hsnCode: line.hsn_code,
    costPrice: line.cost_price,
    supplierId: line.supplier_id,
    isCustom: line.is_custom ?? false,
    customProductId: line.custom_product_id,
    categoryId: spec?.category_id ?? null,
    subcategoryId: spec?.subcategory_id ?? null,
    materialId: spec?.material_id ?? null,
    finishId: spec?.finish_id ?? null,
    color: spec?.color ?? null,
    dimensions: spec?.dimensions ?? null,
    specifications: spec?.notes ?? null,
    estimatedDeliveryDays: spec?.estimated_delivery_days ?? null,
    supplierName: spec?.supplier_name ?? null,
  };
}

export function totalsOf(items: readonly BucketItem[]): CartTotals {
  const subtotal = money(sumBy(items, (item) => item.sellingPrice * item.quantity));
  const totalDiscount = money(sumBy(items, (item) => item.discountAmount));
  return {
    subtotal,
    totalDiscount,
    totalAmount: money(subtotal - totalDiscount),
    requiresApproval: items.some((item) => item.requiresApproval),
  };
}

/**
 * The line with a new quantity or discount, and the amounts that follow. The discount is an amount for the whole line and never more than
 * the line's price.
 */
export function repriced(
  item: BucketItem,
  change: Partial<Pick<BucketItem, 'quantity' | 'discountAmount'>>,
): BucketItem {
  const { quantity, discountAmount } = { ...item, ...change };
  const gross = money(item.sellingPrice * quantity);
  const discount = clampDiscount(discountAmount, gross);
  return {
    ...item,
    quantity,
    discountAmount: discount,
    discountPercent: discountPercentOf(discount, gross),
    finalPrice: money(gross - discount),
  };
}
