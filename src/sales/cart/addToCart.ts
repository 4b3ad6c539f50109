import { commitOnce, commitRecord } from '@/app/backend/commit/commitRecord';
import { callForSuccess, insert, mayFail } from '@/app/backend/commit/writes';
import { derivedId, newId } from '@/app/backend/ids';
import { getUserAndCompany } from '@/app/backend/ownCompany';
import { failedAnswer } from '../failedAnswer';
import { customProductRow } from '../madeToOrder/customProducts';
import type { AddToBucketInput, AddToBucketResult, CustomBucketItem } from './cartRecords';
import { customProductEnquiry } from './enquiries';

/** Adds a catalogue product, which the backend prices, or a made-to-order item to the employee's cart. Never throws. */
export async function addToBucketV2(input: AddToBucketInput): Promise<AddToBucketResult> {
  try {
    return await (input.customProduct ? addCustom(input, input.customProduct) : addCatalogue(input));
  } catch (error) {
    return failedAnswer(error, 'Failed to add to bucket', 'Add to bucket V2 error:');
  }
}

/** What `add_to_sales_bucket_v2` answers. */
interface AddedLine {
  bucket_id?: string;
  requires_approval?: boolean;
  discount_percent?: number;
  max_allowed_discount?: number;
  floor_price?: number;
  final_price?: number;
  selling_price?: number;
  unit_price_received?: number;
}

async function addCatalogue({ id = newId(), ...input }: AddToBucketInput): Promise<AddToBucketResult> {
  const { userId, companyId } = getUserAndCompany();
  const byAmount = input.discountAmount !== undefined;
  const adding = callForSuccess('add_to_sales_bucket_v2', {
    p_user_id: userId,
    p_company_id: companyId,
    p_product_id: input.productId,
    p_quantity: input.quantity,
    p_unit_price: input.unitPrice ?? 0,
    p_discount_percent: byAmount ? 0 : (input.discountPercent ?? 0),
    p_session_id: input.sessionId || null,
    p_customer_id: input.customerId || null,
    p_opportunity_id: input.opportunityId || null,
    p_discount_amount: input.discountAmount ?? null,
  });
  const [line] = await commitOnce<[AddedLine]>(id, input, [adding]);
  return {
    success: true,
    bucketId: line.bucket_id,
    requiresApproval: line.requires_approval,
    discountPercent: line.discount_percent,
    maxAllowedDiscount: line.max_allowed_discount,
    floorPrice: line.floor_price,
    finalPrice: line.final_price,
    sellingPrice: line.selling_price,
    unitPriceReceived: line.unit_price_received,
  };
}

/** Writes the item as a row of `custom_products` and as a line of the cart. */
async function addCustom(
  { id = newId(), sessionId, customerId, opportunityId }: AddToBucketInput,
  item: CustomBucketItem,
): Promise<AddToBucketResult> {
  const { userId, companyId } = getUserAndCompany();
  const spec = item.custom_data;
  const customProductId = derivedId(id, 'product');
  const product = customProductRow({
    id: customProductId,
    name: item.product_name,
    sku: item.sku,
    costPrice: item.cost_price || 0,
    sellingPrice: item.unit_price,
    estimatedDeliveryDays: spec?.estimated_delivery_days || 30,
    supplierId: spec?.supplier_id,
    categoryId: spec?.category_id,
    subcategoryId: spec?.subcategory_id,
    materialId: spec?.material_id,
    finishId: spec?.finish_id,
    specifications: spec ?? {},
  });
  const entered = {
    id,
    session_id: sessionId || null,
    quantity: item.quantity,
    unit_price: item.unit_price,
    cost_price: item.cost_price || 0,
    discount_percent: item.discount_percent || 0,
    product_name: item.product_name,
    metadata: spec ?? {},
  };
  const line = {
    ...entered,
    company_id: companyId,
    user_id: userId,
    product_id: null,
    custom_product_id: customProductId,
    customer_id: customerId || null,
    opportunity_id: opportunityId || null,
    status: 'active',
    is_custom: true,
  };
  const enquiry = customProductEnquiry({
    customProductId,
    action: 'custom_product_added',
    sessionId,
    customerId,
    opportunityId,
    quantity: item.quantity,
    unitPrice: item.unit_price,
  });
  // The columns that tell one item from another; the item's row and its cart line both have them. If an earlier press got no answer and one
  // of these differs now, this is another item. Otherwise only the cart line is corrected.
  const subject = ['session_id', 'product_name', 'unit_price', 'cost_price', 'metadata'];
  await commitRecord({ table: 'sales_bucket', entered, subject }, [
    insert('custom_products', product),
    insert('sales_bucket', line),
    mayFail([enquiry]),
  ]);
  return {
    success: true,
    bucketId: id,
    requiresApproval: false,
    discountPercent: item.discount_percent || 0,
  };
}
