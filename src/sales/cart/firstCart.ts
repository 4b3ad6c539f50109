import { supabase } from '@/app/backend/client';
import { messageOf } from '@/app/backend/failures';
import { sumBy } from '@/ui/amounts/sums';
import { callProcedure, getUserAndCompany } from '../salesContext';

/** The cart's first generation, without sessions and made-to-order items. */
interface FirstCartLine {
  subtotal: number;
  discountAmount: number;
  taxAmount: number;
  total: number;
  discountApprovalRequired: boolean;
}

export async function addToBucket(item: {
  productId: string;
  quantity: number;
  unitPrice: number;
  discountPercent?: number;
}): Promise<{ success: boolean; message?: string; error?: string }> {
  try {
    const { userId, companyId } = getUserAndCompany();
    const data = await callProcedure('add_to_sales_bucket', {
      p_user_id: userId,
      p_company_id: companyId,
      p_product_id: item.productId,
      p_quantity: item.quantity,
      p_unit_price: item.unitPrice,
      p_discount_percent: item.discountPercent || 0,
    });
    return data ?? { success: false, message: 'No response from server', error: 'RPC returned null' };
  } catch (error) {
    console.error('Add to bucket error:', error);
    return {
      success: false,
      message: messageOf(error, 'Failed to add item'),
      error: messageOf(error, 'Unknown error'),
    };
  }
}

export async function getBucket(): Promise<FirstCartLine[]> {
  try {
    const { userId, companyId } = getUserAndCompany();
    const data = await callProcedure('get_sales_bucket', {
      p_user_id: userId,
      p_company_id: companyId,
    });
    return data ?? [];
  } catch (error) {
    console.error('Get bucket error:', error);
    return [];
  }
}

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
  const { error } = await supabase.from('sales_bucket').update({ quantity }).eq('id', lineId);
  if (error) console.error('Update bucket quantity error:', error);
  return !error;
}
