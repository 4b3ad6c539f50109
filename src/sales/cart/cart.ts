import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { isSame } from '@/app/backend/commit/edits';
import { callForSuccess, mayFail, updateAll, type Write } from '@/app/backend/commit/writes';
import { getUserAndCompany } from '@/app/backend/ownCompany';
import { withTimeout } from '@/app/backend/requests';
import { failedAnswer } from '../failedAnswer';
import { readProcedure } from '../readProcedure';
import type {
  BucketItemChanges,
  BucketItemUpdateResult,
  BucketTotals,
  BucketV2Line,
  BucketV2Result,
  ClearBucketResult,
} from './cartRecords';
import { productEnquiry } from './enquiries';

const NO_TOTALS: BucketTotals = {
  items_count: 0,
  products_count: 0,
  custom_count: 0,
  subtotal: 0,
  total_discount: 0,
  total: 0,
  requires_approval: false,
};

/** The employee's lines of a session, or with null those that have no customer yet. Throws without an answer. */
export async function readCart(sessionId?: string | null): Promise<BucketV2Result> {
  const { userId, companyId } = getUserAndCompany();
  const data = await readProcedure('get_sales_bucket_v2', {
    p_user_id: userId,
    p_company_id: companyId,
    p_session_id: sessionId || null,
  });
  const items = await withCustomProducts(data?.items ?? []);
  return {
    success: true,
    items: sessionId || !items.length ? items : await withoutSession(items),
    totals: data?.totals ?? NO_TOTALS,
    session: data?.session ?? {},
    customer: data?.customer ?? {},
  };
}

/** By its product a made-to-order line reaches the purchaser, but not every backend answers it with the cart. */
async function withCustomProducts(items: BucketV2Line[]): Promise<BucketV2Line[]> {
  const lacking = items.filter((line) => line.is_custom && !line.custom_product_id).map(({ id }) => id);
  if (!lacking.length) return items;
  const { data } = await withTimeout(
    supabase.from('sales_bucket').select('id, custom_product_id').in('id', lacking).throwOnError(),
  );
  return items.map((line) => ({ ...line, ...data.find(({ id }) => id === line.id) }));
}

/** When no session is named, a backend may answer the lines of all sessions. */
async function withoutSession(items: BucketV2Line[]): Promise<BucketV2Line[]> {
  const ids = items.map(({ id }) => id);
  const { data } = await withTimeout(
    supabase.from('sales_bucket').select('id').in('id', ids).is('session_id', null).throwOnError(),
  );
  return items.filter((line) => data.some(({ id }) => id === line.id));
}

/** The same for callers that show a failure themselves. Never throws. */
export async function getBucketV2(sessionId?: string | null): Promise<BucketV2Result> {
  try {
    return await readCart(sessionId);
  } catch (error) {
    console.error('Get bucket V2 error:', error);
    return { success: false, items: [], totals: NO_TOTALS, session: {}, customer: {}, error };
  }
}

/**
 * What the employee has in a customer's cart today: all lines of the session, as soon as one of them is of today, since a visit that was
 * left open yesterday may go on. With null, the lines of today that belong to no session.
 */
export async function readLinesOfToday(sessionId: string | null): Promise<string[]> {
  const { userId, companyId } = getUserAndCompany();
  const midnight = new Date().setHours(0, 0, 0, 0);
  const lines = supabase
    .from('sales_bucket')
    .select('id, created_at')
    .match({ company_id: companyId, user_id: userId, status: 'active' });
  const { data } = await withTimeout(
    (sessionId
      ? lines.eq('session_id', sessionId)
      : lines.is('session_id', null).gte('created_at', new Date(midnight).toISOString())
    ).throwOnError(),
  );
  return data.some(({ created_at }) => Date.parse(created_at) >= midnight) ? data.map(({ id }) => id) : [];
}

/** Brings the cart of a session that has ended along, if something was put into it today. */
export async function continueCart(endedId: string, sessionId: string): Promise<void> {
  const id = await readLinesOfToday(endedId);
  if (!id.length) return;
  await commit({ on: ['sales_sessions', sessionId], typed: { cartOf: endedId } }, [
    updateAll('sales_bucket', { id, status: 'active' }, { session_id: sessionId }),
  ]);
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
    const change = callForSuccess('update_sales_bucket_item', {
      p_bucket_item_id: lineId,
      p_user_id: userId,
      p_company_id: companyId,
      p_quantity: quantity ?? null,
      p_discount_percent: discountAmount === undefined ? (discountPercent ?? null) : null,
      p_discount_amount: discountAmount ?? null,
    });
    const log = productId ? enquiriesAbout(productId, changes) : [];
    const [answer] = await changeLine<ChangedLine>(lineId, changes, change, log);
    return {
      success: true,
      requiresApproval: answer.requires_approval ?? false,
      minAllowed: answer.min_allowed ?? 0,
      maxAllowed: answer.max_allowed ?? 0,
    };
  } catch (error) {
    console.error('Update bucket item error:', error);
    return { success: false };
  }
}

/** Changes a line, and logs that once, however often it is pressed before an answer comes. */
const changeLine = <Answer>(lineId: string, typed: unknown, change: Write, log: Write[]) =>
  commit<[Answer]>({ on: ['sales_bucket', lineId], typed }, async ({ earlier }) =>
    earlier && isSame(earlier.typed, typed) ? [change] : [change, mayFail(log)],
  );

interface ChangedLine {
  requires_approval?: boolean;
  min_allowed?: number;
  max_allowed?: number;
}

function enquiriesAbout(productId: string, changes: BucketItemChanges) {
  const { quantity, discountAmount, discountPercent, isTyped = true } = changes;
  const isDiscounted = isTyped && (discountAmount ?? discountPercent ?? 0) > 0;
  return [
    ...(quantity === undefined ? [] : [productEnquiry({ productId, action: 'quantity_changed', quantity })]),
    ...(isDiscounted ? [productEnquiry({ productId, action: 'discount_requested', quantity })] : []),
  ];
}

const removal = (lineId: string): Write => {
  const { userId, companyId } = getUserAndCompany();
  return callForSuccess('remove_sales_bucket_item', {
    p_bucket_item_id: lineId,
    p_user_id: userId,
    p_company_id: companyId,
  });
};

export async function removeFromBucket(lineId: string, productId?: string | null): Promise<boolean> {
  try {
    const log = productId ? [productEnquiry({ productId, action: 'removed_from_bucket', quantity: 1 })] : [];
    await changeLine(lineId, 'removed', removal(lineId), log);
    return true;
  } catch (error) {
    console.error('Remove from bucket error:', error);
    return false;
  }
}

export const removeBucketItem = removeFromBucket;

/** No screen uses it yet. Empties the employee's whole cart, whatever sessions its lines belong to. */
export async function clearBucket(): Promise<ClearBucketResult> {
  try {
    const { userId, companyId } = getUserAndCompany();
    const clearing = callForSuccess('clear_sales_bucket', { p_user_id: userId, p_company_id: companyId });
    const [answer] = await commit<[ClearBucketResult]>({ on: ['sales_bucket', 'all'], typed: 'clear' }, [
      clearing,
    ]);
    return answer;
  } catch (error) {
    const { success, error: message } = failedAnswer(error, 'Failed to clear bucket', 'Clear bucket error:');
    return { success, message };
  }
}

/** Removes these lines from the cart. Lines of other customers stay. */
export const removalOf = (lines: readonly { id: string }[]): Write[] => lines.map(({ id }) => removal(id));
