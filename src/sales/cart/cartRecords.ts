import type { CustomProductSpec } from '../madeToOrder/customProducts';

/** A cart line as `get_sales_bucket_v2` answers it. */
export interface BucketV2Line {
  id: string;
  product_id: string | null;
  custom_product_id?: string | null;
  product_name: string;
  sku: string | null;
  quantity: number;
  unit_price: number;
  discount_percent: number;
  /** Off the whole line. */
  discount_amount: number;
  line_total: number;
  requires_approval: boolean;
  image_url: string | null;
  tax_rate: number | null;
  hsn_code: string | null;
  cost_price: number | null;
  supplier_id: string | null;
  is_custom?: boolean;
  custom_data?: Partial<CustomProductSpec> | null;
}

export interface BucketTotals {
  items_count: number;
  products_count: number;
  custom_count: number;
  subtotal: number;
  total_discount: number;
  total: number;
  requires_approval: boolean;
}

export interface BucketV2Result {
  success: boolean;
  items: BucketV2Line[];
  totals: BucketTotals;
  session: { id?: string; session_number?: string };
  customer: { id?: string; name?: string };
  /** Why there is no answer. */
  error?: unknown;
}

/** A made-to-order item on its way into the cart. */
export interface CustomBucketItem {
  product_id: null;
  product_name: string;
  sku: string;
  quantity: number;
  unit_price: number;
  cost_price: number;
  discount_percent: number;
  is_custom: true;
  custom_data: CustomProductSpec;
}

export interface AddToBucketInput {
  productId: string | null;
  quantity: number;
  unitPrice?: number;
  discountPercent?: number;
  /** Where it is given, even as 0, the percentage doesn't count. */
  discountAmount?: number;
  sessionId?: string | null;
  customerId?: string | null;
  opportunityId?: string | null;
  customProduct?: CustomBucketItem;
  /** The idempotency key of this addition. For a made-to-order item it is also the id of the line. */
  id?: string;
}

export interface AddToBucketResult {
  success: boolean;
  bucketId?: string;
  requiresApproval?: boolean;
  discountPercent?: number;
  maxAllowedDiscount?: number;
  floorPrice?: number;
  finalPrice?: number;
  sellingPrice?: number;
  unitPriceReceived?: number;
  error?: string;
  /** The failure behind `error`. */
  cause?: unknown;
}

export interface BucketItemChanges {
  quantity?: number;
  discountPercent?: number;
  discountAmount?: number;
  /** False for a discount that the line has already and that only goes along with a new quantity. */
  isTyped?: boolean;
}

export interface BucketItemUpdateResult {
  success: boolean;
  requiresApproval?: boolean;
  minAllowed?: number;
  maxAllowed?: number;
}

export interface ClearBucketResult {
  success: boolean;
  message?: string;
}
