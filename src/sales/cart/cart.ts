import { supabase } from '@/app/backend/client';
import { messageOf } from '@/app/backend/failures';
import { tryTwice, withTimeout } from '@/app/backend/requests';
import { callProcedure, getUserAndCompany } from '../salesContext';
import type { CurrentSession } from '../sessions/sessionState';
import type {
  BucketItemChanges,
  BucketItemUpdateResult,
  BucketTotals,
  BucketV2Result,
  ClearBucketResult,
} from './cartRecords';
import { logProductEnquiry } from './enquiries';

const NO_TOTALS: BucketTotals = {
  items_count: 0,
  products_count: 0,
  custom_count: 0,
  subtotal: 0,
  total_discount: 0,
  total: 0,
  requires_approval: false,
};

/** The employee's lines of a session, or those that belong to none. Never throws. */
export async function getBucketV2(sessionId?: string | null): Promise<BucketV2Result> {
  try {
    const { userId, companyId } = getUserAndCompany();
    const data = await callProcedure('get_sales_bucket_v2', {
      p_user_id: userId,
      p_company_id: companyId,
      p_session_id: sessionId || null,
    });
    return {
      success: true,
      items: data?.items ?? [],
      totals: data?.totals ?? NO_TOTALS,
      session: data?.session ?? {},
      customer: data?.customer ?? {},
    };
  } catch (error) {
    const { code, details, hint } = error as { code?: string; details?: string; hint?: string };
    console.error('Get bucket V2 error:', messageOf(error), code, details, hint, JSON.stringify(error));
    return { success: false, items: [], totals: NO_TOTALS, session: {}, customer: {}, error };
  }
}

/** Changes a line's quantity or discount. The answer says whether the discount now needs an approval. */
export async function updateBucketItem(
  lineId: string,
  changes: BucketItemChanges,
  productId?: string | null,
): Promise<BucketItemUpdateResult> {
  try {
    const { userId, companyId } = getUserAndCompany();
    const { quantity, discountPercent, discountAmount } = changes;
    const data = await callProcedure('update_sales_bucket_item', {
      p_bucket_item_id: lineId,
      p_user_id: userId,
      p_company_id: companyId,
      p_quantity: quantity ?? null,
      p_discount_percent: discountAmount === undefined ? (discountPercent ?? null) : null,
      p_discount_amount: discountAmount ?? null,
    });
    if (!data?.success) {
      console.warn('🛒 [updateBucketItem] RPC failed:', data?.error);
      return { success: false };
    }
    if (productId) logChanges(productId, changes);
    return {
      success: true,
      requiresApproval: data.requires_approval ?? false,
      minAllowed: data.min_allowed ?? 0,
      maxAllowed: data.max_allowed ?? 0,
    };
  } catch (error) {
    console.error('Update bucket item error:', error);
    return { success: false };
  }
}

function logChanges(productId: string, { quantity, discountAmount, discountPercent }: BucketItemChanges) {
  if (quantity !== undefined) void logProductEnquiry({ productId, action: 'quantity_changed', quantity });
  if ((discountAmount ?? discountPercent ?? 0) > 0) {
    void logProductEnquiry({ productId, action: 'discount_requested', quantity: quantity ?? 1 });
  }
}

export async function removeFromBucket(lineId: string, productId?: string | null): Promise<boolean> {
  try {
    const { userId, companyId } = getUserAndCompany();
    const data = await callProcedure('remove_sales_bucket_item', {
      p_bucket_item_id: lineId,
      p_user_id: userId,
      p_company_id: companyId,
    });
    if (!data?.success) {
      console.warn('🛒 [removeFromBucket] RPC failed:', data?.error);
      return false;
    }
    if (productId) void logProductEnquiry({ productId, action: 'removed_from_bucket', quantity: 1 });
    return true;
  } catch (error) {
    console.error('Remove from bucket error:', error);
    return false;
  }
}

export const removeBucketItem = removeFromBucket;

/** Empties the employee's whole cart, whatever sessions its lines belong to. */
export async function clearBucket(): Promise<ClearBucketResult> {
  try {
    const { userId, companyId } = getUserAndCompany();
    const data = await callProcedure('clear_sales_bucket', {
      p_user_id: userId,
      p_company_id: companyId,
    });
    return data ?? { success: false, message: 'No response from server' };
  } catch (error) {
    console.error('Clear bucket error:', error);
    return { success: false, message: messageOf(error, 'Failed to clear bucket') };
  }
}

/** Takes single lines out of the cart; answers whether all of them are gone. */
export async function clearLines(lineIds: readonly string[]): Promise<boolean> {
  const removed = await Promise.all(lineIds.map((id) => removeFromBucket(id)));
  return removed.every(Boolean);
}

/** Empties the cart of one session and leaves those of other customers alone. */
export async function clearSessionCart(sessionId: string | null): Promise<ClearBucketResult> {
  const { success, items } = await getBucketV2(sessionId);
  if (success && (await clearLines(items.map(({ id }) => id)))) return { success: true };
  return { success: false, message: 'Failed to clear bucket' };
}

/**
 * Lines that were added before there was a session go along into the first one that the salesperson starts. The start itself takes
 * them; these are what was added since, where its answer got lost.
 */
export async function takeLinesIntoSession(
  session: Pick<CurrentSession, 'sessionId' | 'customerId' | 'opportunityId'>,
) {
  try {
    const { userId, companyId } = getUserAndCompany();
    const take = async () => {
      const taking = supabase
        .from('sales_bucket')
        .update({
          session_id: session.sessionId,
          customer_id: session.customerId,
          opportunity_id: session.opportunityId,
        })
        .eq('company_id', companyId)
        .eq('user_id', userId)
        .eq('status', 'active')
        .is('session_id', null);
      const { error } = await withTimeout(taking);
      if (error) console.error('Failed to take the cart into the session:', error);
      return !error;
    };
    await tryTwice(take);
  } catch (error) {
    console.error('Failed to take the cart into the session:', error);
  }
}
