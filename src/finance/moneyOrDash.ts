import { formatCurrency } from '@/ui/amounts/money';

/** A figure that has not been read is a dash, never a zero. */
export const moneyOrDash = (amount: number | undefined) =>
  amount === undefined ? '—' : formatCurrency(amount);
