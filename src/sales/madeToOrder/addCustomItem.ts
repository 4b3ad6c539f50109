/*
 * Turns a draft into a cart line, deriving name, SKU, unit price and specification from it, and
 * turns an unsuccessful answer into a thrown error.
 */
import { addToBucketV2 } from '../cart/addToCart';
import { failureOf } from '../failedAnswer';
import type { SaleCustomer } from '../saleCustomer';
import { buildProductName, type CustomProductDraft, generateCustomSku, priceOf, specOf } from './customDraft';

/** Puts the item into the customer's cart; can be sent again under the same id. */
export async function addCustomItem(
  id: string,
  draft: CustomProductDraft,
  { sessionId, customerId, opportunityId }: Partial<SaleCustomer>,
) {
  // The quantity goes out twice, for the line and within the product, while the price is for one
  // unit. An empty cost is sent as 0.
  const answer = await addToBucketV2({
    id,
    productId: null,
    quantity: draft.quantity,
    sessionId,
    customerId,
    opportunityId,
    customProduct: {
      product_id: null,
      product_name: buildProductName(draft),
      sku: generateCustomSku(draft),
      quantity: draft.quantity,
      unit_price: priceOf(draft),
      cost_price: draft.costPrice ?? 0,
      discount_percent: 0,
      is_custom: true,
      custom_data: specOf(draft),
    },
  });
  if (!answer.success) throw failureOf(answer, 'Failed to add to cart');
}
