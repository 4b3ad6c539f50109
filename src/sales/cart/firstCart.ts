/**
 * No screen uses this file yet. It holds the older cart procedures, without sessions and made-to-order items; the screens use
 * `addToBucketV2` and `getBucketV2`.
 */

import { commit } from '@/app/backend/commit/commit';
import { commitOnce } from '@/app/backend/commit/commitRecord';
import { callForSuccess, update } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { getUserAndCompany } from '@/app/backend/ownCompany';
import { sumBy } from '@/ui/amounts/sums';
import { failedAnswer } from '../failedAnswer';
import { readProcedure } from '../readProcedure';

interface FirstCartLine {
  subtotal: number;
  discountAmount: number;
  taxAmount: number;
  total: number;
  discountApprovalRequired: boolean;
}

/**
 * The id is split off so that `commitOnce` gets it apart from the item it belongs to. A caller
 * that wants a repeat to count as the same addition has to pass the same id again; without one,
 * each call makes a new id.
 */
export async function addToBucket({
  id = newId(),
  ...item
}: {
  id?: string;
  productId: string;
  quantity: number;
  unitPrice: number;
  discountPercent?: number;
}): Promise<{ success: boolean; message?: string; error?: string }> {
  try {
    const { userId, companyId } = getUserAndCompany();
    const adding = callForSuccess('add_to_sales_bucket', {
      p_user_id: userId,
      p_company_id: companyId,
      p_product_id: item.productId,
      p_quantity: item.quantity,
      p_unit_price: item.unitPrice,
      p_discount_percent: item.discountPercent || 0,
    });
    const [answer] = await commitOnce<[{ success: boolean }]>(id, item, [adding]);
    return answer;
  } catch (error) {
    const failed = failedAnswer(error, 'Failed to add item', 'Add to bucket error:');
    // The failure text is given under both names, since the result type offers `message` as well
    // as `error`.
    return { ...failed, message: failed.error };
  }
}

/**
 * Gives an empty list both when the procedure answers null and when the read fails, so the summary
 * then shows zeros.
 */
async function getBucket(): Promise<FirstCartLine[]> {
  try {
    const { userId, companyId } = getUserAndCompany();
    const data = await readProcedure('get_sales_bucket', {
      p_user_id: userId,
      p_company_id: companyId,
    });
    return data ?? [];
  } catch (error) {
    console.error('Get bucket error:', error);
    return [];
  }
}

/**
 * `itemCount` counts lines, not pieces: two lines with totals of 100 and 50 give 2 and a
 * `grandTotal` of 150, whatever their quantities. A single line that needs approval makes the
 * whole cart need it.
 */
export async function getBucketSummary() {
  const lines = await getBucket();
  const sum = (amount: (line: FirstCartLine) => number) => sumBy(lines, amount);
  return {
    itemCount: lines.length,
    subtotal: sum((line) => line.subtotal),
    totalDiscount: sum((line) => line.discountAmount),
    totalTax: sum((line) => line.taxAmount),
    grandTotal: sum((line) => line.total),
    requiresApproval: lines.some((line) => line.discountApprovalRequired),
  };
}

export async function updateBucketQuantity(lineId: string, quantity: number): Promise<boolean> {
  try {
    // Writes the quantity alone; no amount of the line is worked out or sent here.
    await commit({ on: ['sales_bucket', lineId], typed: { quantity } }, [
      update('sales_bucket', { id: lineId }, { set: { quantity } }),
    ]);
    return true;
  } catch (error) {
    console.error('Update bucket quantity error:', error);
    return false;
  }
}
