import { numberOrZero } from '@/app/backend/looseValues';

/** A price or quantity that says something: null unless it is above 0. */
export function positiveAmount(value: unknown): number | null {
  const amount = numberOrZero(value);
  return amount > 0 ? amount : null;
}
