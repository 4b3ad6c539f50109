import { numberOf } from '@/app/backend/looseValues';
import { roundToCents } from '@/ui/amounts/money';

export interface OtherCharge {
  label: string;
  amount: number;
}

/** The charges in an order's `order_other_charges`, whatever stands there; entries without an amount are left out. */
export function normalizeOtherCharges(charges: unknown): OtherCharge[] {
  if (!Array.isArray(charges)) return [];
  return charges.flatMap((charge: { label?: unknown; amount?: unknown } | null) => {
    const amount = numberOf(charge?.amount);
    if (!amount) return [];
    const label = typeof charge?.label === 'string' ? charge.label.trim() : '';
    return [{ label: label || 'Other charges', amount: roundToCents(amount) }];
  });
}
