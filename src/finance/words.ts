import { formatCurrency } from '@/ui/amounts/money';

/** A figure that has not been read is a dash, never a zero. */
export const moneyOrDash = (amount: number | undefined) =>
  amount === undefined ? '—' : formatCurrency(amount);

/** Those of the texts that are there, side by side. */
export const listed = (between: string, ...texts: (string | null | undefined | false)[]) =>
  texts.filter(Boolean).join(between);
