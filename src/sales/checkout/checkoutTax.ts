import { sumBy } from '@/ui/amounts/sums';
import { checkTypedNumber } from '@/ui/fields/typedNumber';
import type { BucketItem } from '../cart/bucketItems';

/** No tax, each line's own rate, or one typed rate for all. */
export type TaxMode = 'zero' | 'auto' | 'custom';

/** The company's tax, as `tax_configurations` has it. */
export interface TaxConfigurationRecord {
  tax_name: string | null;
  tax_rate: number;
  is_gst: boolean | null;
}

interface CheckoutTax {
  rateOf: (item: BucketItem) => number;
  amount: number;
  /** The one rate of all lines; 0 when they differ. */
  headerRate: number;
  /** Shown after "Tax", such as "(5% VAT)". */
  suffix: string;
  /** Why the typed rate can't be taken. */
  error?: string | null;
}

interface TaxInput {
  mode: TaxMode;
  customText: string;
  configuration: TaxConfigurationRecord | null;
  items: readonly BucketItem[];
  /** The cart's total before tax. */
  total: number;
}

export function checkoutTax({ mode, customText, configuration, items, total }: TaxInput): CheckoutTax {
  if (mode === 'auto') return taxByLine(items, configuration);
  const { value, error } = checkTypedNumber(mode === 'custom' ? customText : '', { max: 100 });
  const rate = value ?? 0;
  return {
    error,
    rateOf: () => rate,
    amount: (total * rate) / 100,
    headerRate: rate,
    suffix: `(${value === null ? 0 : customText.trim()}%)`,
  };
}

/** Each line has its own rate, which may be 0. Lines without one take the company's. */
function taxByLine(items: readonly BucketItem[], configuration: TaxConfigurationRecord | null): CheckoutTax {
  const companyRate = configuration?.tax_rate ?? 0;
  const rateOf = (item: BucketItem) => item.taxRate ?? companyRate;
  const rates = new Set(items.map(rateOf));
  const [headerRate = 0] = rates.size > 1 ? [] : rates;
  const name = configuration?.tax_name || (configuration?.is_gst ? 'GST' : 'Tax');
  return {
    rateOf,
    amount: sumBy(items, (item) => (item.finalPrice * rateOf(item)) / 100),
    headerRate,
    suffix: rates.size > 1 ? '(Mixed rates)' : `(${headerRate}% ${name})`,
  };
}
