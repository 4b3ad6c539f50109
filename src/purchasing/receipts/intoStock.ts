import { supabase } from '@/app/backend/client';
import { isOutcomeUnknown, messageOf } from '@/app/backend/failures';
import { requireCompany } from '@/app/backend/ownCompany';
import { dataOf, withTimeout } from '@/app/backend/requests';
import { LIMIT } from '../requests';

export interface ReceiveResult {
  success: boolean;
  error?: string;
  /** The backend has not said no: the goods may be in stock. */
  unanswered?: boolean;
}

interface Goods {
  /** An earlier request got no answer. Only the procedure's own no tells that it did not land. */
  isResent?: boolean;
  goods_receipt_id: string;
  purchase_order_item_id: string;
  warehouse_id: string;
  accepted_qty: number;
  unit_cost: number;
}

interface CustomGoods extends Goods {
  custom_product_id: string;
  sales_order_item_id: string;
  sales_order_id: string;
}

async function receive(
  kind: string,
  companyId: string,
  userId: string | null,
  { isResent = false, ...goods }: Goods,
): Promise<ReceiveResult> {
  const values = { ...goods, company_id: requireCompany(companyId ?? ''), created_by: userId };
  const parameters = Object.fromEntries(Object.entries(values).map(([name, value]) => [`p_${name}`, value]));
  try {
    const call = dataOf<ReceiveResult | null>(supabase.rpc(`receive_${kind}_product`, parameters));
    return (
      (await withTimeout(call, LIMIT, `Receive ${kind} product`)) ?? { success: false, unanswered: true }
    );
  } catch (error) {
    console.error(`Error receiving ${kind} product:`, error);
    const unanswered = isResent || isOutcomeUnknown(error);
    return { success: false, error: messageOf(error, String(error)), unanswered };
  }
}

/** Moves one receipt line into stock as one step. A failed call is answered, not thrown. */
export const receiveRegularProduct = (
  companyId: string,
  userId: string | null,
  goods: Goods & { product_id: string },
) => receive('regular', companyId, userId, goods);

export const receiveCustomProduct = (companyId: string, userId: string | null, goods: CustomGoods) =>
  receive('custom', companyId, userId, goods);
