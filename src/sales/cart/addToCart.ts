import { AlreadyRecorded } from '@/app/backend/commit/commitRecord';
import { differing } from '@/app/backend/commit/edits';
import { isDuplicate, isInDoubt, messageOf } from '@/app/backend/failures';
import { derivedId, newId } from '@/app/backend/ids';
import { findChange } from '@/app/backend/once/landedChanges';
import { withTimeout } from '@/app/backend/requests';
import { insertFromForm } from '@/app/backend/writing/insertFromForm';
import { toCents } from '@/ui/amounts/money';
import { createCustomProduct } from '../madeToOrder/customProducts';
import { callProcedure, explain, failureOf, getUserAndCompany } from '../salesContext';
import type {
  AddToBucketInput,
  AddToBucketResult,
  CustomBucketItem,
  SalesBucketItemRecord,
} from './cartRecords';
import { logCustomProductEnquiry } from './enquiries';

/** Adds a catalogue product, which the backend prices, or a made-to-order item to the employee's cart. Never throws. */
export async function addToBucketV2(input: AddToBucketInput): Promise<AddToBucketResult> {
  try {
    if (!input.customProduct) return await addCatalogue(input);
    return await withTimeout(addCustom(input, input.customProduct), undefined, 'Custom product');
  } catch (error) {
    const { code, details, hint } = error as { code?: string; details?: string; hint?: string };
    console.error('Add to bucket V2 error:', messageOf(error), code, details, hint, JSON.stringify(error));
    return { success: false, error: explain(error, 'Failed to add to bucket'), cause: error };
  }
}

async function addCatalogue(input: AddToBucketInput): Promise<AddToBucketResult> {
  const { userId, companyId } = getUserAndCompany();
  const byAmount = input.discountAmount !== undefined;
  const params = {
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
    p_change_id: input.id ?? null,
  };
  console.log('🛒 [ADD TO BUCKET] Calling RPC with params:', params);
  const data = await callProcedure('add_to_sales_bucket_v2', params).catch((error) =>
    addedBefore(input, error),
  );
  console.log('🛒 [ADD TO BUCKET] RPC response:', data);
  return {
    success: data?.success ?? false,
    bucketId: data?.bucket_id,
    requiresApproval: data?.requires_approval,
    discountPercent: data?.discount_percent,
    maxAllowedDiscount: data?.max_allowed_discount,
    floorPrice: data?.floor_price,
    finalPrice: data?.final_price,
    sellingPrice: data?.selling_price,
    unitPriceReceived: data?.unit_price_received,
  };
}

/** What the procedure would answer to an addition that landed earlier, unheard. Throws when there was none, or another. */
async function addedBefore(input: AddToBucketInput, error: unknown) {
  const mayHaveLanded = isDuplicate(error) || isInDoubt(error);
  const landed = input.id && mayHaveLanded ? await findChange<SalesBucketItemRecord>(input.id) : null;
  if (!landed) throw error;
  const { before, after } = landed;
  const added = {
    productId: after.product_id,
    sessionId: after.session_id,
    unitPrice: after.unit_price,
    quantity: after.quantity - (before?.quantity ?? 0),
    discountAmount: toCents(after.discount_amount - (before?.discount_amount ?? 0)),
  };
  const { productId, sessionId, unitPrice, quantity, discountAmount } = input;
  const asked = { productId, sessionId, quantity, discountAmount, unitPrice: unitPrice || undefined };
  if (differing(added, asked).length) throw new AlreadyRecorded();
  return { success: true, bucket_id: after.id, requires_approval: after.requires_approval };
}

async function addCustom(input: AddToBucketInput, item: CustomBucketItem): Promise<AddToBucketResult> {
  const { userId, companyId } = getUserAndCompany();
  const { sessionId, customerId, opportunityId } = input;
  const spec = item.custom_data;
  const id = input.id ?? newId();
  const product = await createCustomProduct({
    id: derivedId(id, 'product'),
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
  if (!product.success) throw failureOf(product, 'Failed to create custom product');

  const row = {
    id,
    company_id: companyId,
    user_id: userId,
    product_id: null,
    custom_product_id: product.customProductId,
    session_id: sessionId || null,
    customer_id: customerId || null,
    opportunity_id: opportunityId || null,
    quantity: item.quantity,
    unit_price: item.unit_price,
    cost_price: item.cost_price || 0,
    discount_percent: item.discount_percent || 0,
    status: 'active',
    is_custom: true,
    product_name: item.product_name,
    metadata: spec ?? {},
  };
  await insertFromForm<SalesBucketItemRecord>('sales_bucket', row, {
    subject: ['session_id'],
    // The session's own hold, whatever this phone knows of them.
    stamps: ['customer_id', 'opportunity_id'],
  });
  void logCustomProductEnquiry({
    customProductId: derivedId(id, 'product'),
    action: 'custom_product_added',
    sessionId,
    customerId,
    opportunityId,
    quantity: item.quantity,
    unitPrice: item.unit_price,
  }).then((logged) => {
    if (!logged.success) console.warn('Failed to log custom product enquiry:', logged.error);
  });
  return {
    success: true,
    bucketId: id,
    requiresApproval: false,
    discountPercent: item.discount_percent || 0,
  };
}
