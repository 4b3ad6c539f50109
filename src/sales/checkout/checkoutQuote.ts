import type { QuoteLine } from '@/quotes/quoteRecords';
import type { BucketItem } from '../cart/bucketItems';

/** Turns a cart line into a line of the quote, at the tax rate chosen at checkout. */
export function quoteLineOf(item: BucketItem, taxRate: number): QuoteLine {
  const tax = (item.finalPrice * taxRate) / 100;
  const gross = item.sellingPrice * item.quantity;
  return {
    product_id: item.isCustom ? null : item.productId,
    custom_product_id: item.customProductId || null,
    name: item.productName,
    sku: item.sku,
    quantity: item.quantity,
    unit_price: item.sellingPrice,
    cost_price: item.costPrice || 0,
    // Not rounded: when the quote is edited later, the discount is worked out from it.
    discount_percentage: gross > 0 ? (item.discountAmount / gross) * 100 : 0,
    discount_amount: item.discountAmount || 0,
    tax_percentage: taxRate,
    tax_amount: tax,
    total: item.finalPrice + tax,
    supplier_id: item.supplierId || null,
    supplier_name: item.supplierName || null,
    is_custom: item.isCustom,
    category_id: item.categoryId || null,
    subcategory_id: item.subcategoryId || null,
    material_id: item.materialId || null,
    finish_id: item.finishId || null,
    color: item.color || null,
    dimensions: item.dimensions || null,
    specifications: item.specifications || null,
    custom_instructions: item.customInstructions || null,
    estimated_delivery_days: item.estimatedDeliveryDays || null,
    requires_approval: item.requiresApproval,
  };
}
