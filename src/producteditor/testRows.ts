import type { ProductRecord } from '@/inventory/records';
import { formOf } from './form/formData';

/** The form of a stored chair that costs 30 and sells at 100, for tests. */
export const storedForm = (columns: Partial<ProductRecord> = {}) =>
  formOf({
    name: 'Chair',
    cost_price: 30,
    selling_price: 100,
    mrp: 130,
    max_discount_percent: 10,
    ...columns,
  } as ProductRecord);
