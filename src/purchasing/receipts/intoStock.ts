import { callForSuccess, type Write } from '@/app/backend/commit/writes';

interface Goods {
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

const receive = (kind: string, company_id: string, created_by: string | null, goods: Goods): Write =>
  callForSuccess(
    `receive_${kind}_product`,
    Object.fromEntries(
      Object.entries({ ...goods, company_id, created_by }).map(([name, value]) => [`p_${name}`, value]),
    ),
  );

/** Moves one receipt line into stock. The order's line and the statuses are written along with it by the caller. */
export const receiveRegularProduct = (
  companyId: string,
  userId: string | null,
  goods: Goods & { product_id: string },
) => receive('regular', companyId, userId, goods);

/** The same for goods that were made for a customer's order. */
export const receiveCustomProduct = (companyId: string, userId: string | null, goods: CustomGoods) =>
  receive('custom', companyId, userId, goods);
