import { supabase } from '@/app/backend/client';
import { ownRow } from '@/app/backend/ownCompany';
import { dataOf } from '@/app/backend/requests';
import { roundToCoin } from '@/ui/amounts/money';
import { sumBy } from '@/ui/amounts/sums';
import { receiptAmounts } from '../bills/amounts';
import { type BillableReceipt, RECEIVED, type Received } from '../bills/billReads';
import type { VendorBillRecord } from '../records';

interface Delivery extends Received {
  vendor_bill_id: string | null;
}

interface BilledOrder {
  deliveries: Delivery[];
  bills: Pick<VendorBillRecord, 'id' | 'goods_receipt_id' | 'total_amount'>[];
}

/**
 * By how much the bills of a receipt's order exceed the deliveries that they were made for, if that is over half of what the receipt is
 * worth: an earlier invoice may have been for it too. Otherwise 0, since less is freight, a discount or a changed price.
 */
export async function readExcess({ id, purchase_order }: Pick<BillableReceipt, 'id' | 'purchase_order'>) {
  if (!purchase_order) return 0;
  const { deliveries, bills } = await dataOf<BilledOrder>(
    supabase
      .from('purchase_orders')
      .select(`deliveries:goods_receipts!goods_receipts_purchase_order_id_fkey(vendor_bill_id, ${RECEIVED}),
        bills:vendor_bills!vendor_bills_purchase_order_id_fkey(id, goods_receipt_id, total_amount)`)
      .match(ownRow(purchase_order.id))
      .neq('bills.status', 'cancelled')
      .single(),
    'readExcess',
  );
  const worthOf = ({ lines }: Delivery) => receiptAmounts(lines).total_amount;
  const isBilled = (delivery: Delivery) =>
    bills.some((bill) => bill.id === delivery.vendor_bill_id || bill.goods_receipt_id === delivery.id);
  const receipt = deliveries.find((delivery) => delivery.id === id);
  // An earlier press whose answer got lost may have billed the receipt itself. Then there is nothing to ask any more.
  if (!receipt || isBilled(receipt)) return 0;
  const billed = deliveries.filter(isBilled);
  // Nobody knows what a delivery without prices is worth.
  if (![receipt, ...billed].every(worthOf)) return 0;
  const excess = roundToCoin(sumBy(bills, ({ total_amount }) => total_amount) - sumBy(billed, worthOf));
  return excess > worthOf(receipt) / 2 ? excess : 0;
}
