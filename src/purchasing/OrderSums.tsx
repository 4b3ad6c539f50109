import { Figure } from '@/ui/cards/DetailCard';
import { DEEP_RED } from '@/ui/cards/inks';
import type { orderTotals } from './queue/queueItems';

interface OrderSumsProps {
  totals: ReturnType<typeof orderTotals>;
  /** The form names its rate, and shows the tax also when there is none. */
  taxRate?: number;
}

export function OrderSums({ totals, taxRate }: OrderSumsProps) {
  const { subtotal, tax_amount, discount_amount, shipping_cost, total_amount } = totals;
  return (
    <>
      <Figure label="Subtotal" amount={subtotal} />
      {taxRate !== undefined && <Figure label={`Tax (${taxRate}%)`} amount={tax_amount} />}
      {discount_amount > 0 && <Figure less label="Discount" amount={discount_amount} color={DEEP_RED} />}
      {taxRate === undefined && tax_amount > 0 && <Figure label="Tax" amount={tax_amount} />}
      {shipping_cost > 0 && <Figure label="Shipping" amount={shipping_cost} />}
      <Figure sum label="Total Amount" amount={total_amount} />
    </>
  );
}
