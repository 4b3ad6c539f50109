import { shiftIsoDate } from '@/app/company/tenantClock';
import type { ManufacturingPOOptions } from '../queue/createOrder';
import { type ManufacturingQueueItem, suppliersOf } from '../queue/queueItems';

/** For a company that has set up no tax. */
export const USUAL_TAX_RATE = 5;

export const PAYMENT_TERMS = [0, 7, 15, 30, 45, 60, 90].map((days) => ({
  value: days,
  label: days ? `Net ${days} Days` : 'Immediate',
}));

export interface OrderForm {
  supplierId: string | null;
  /** Null stands for the default warehouse. */
  warehouseId: string | null;
  orderDate: string;
  expectedDate: string | null;
  termsDays: number;
  shipping: number | null;
  discount: number | null;
  notes: string;
  internalNotes: string;
}

type Items = readonly ManufacturingQueueItem[];

/** The goods are asked for a week before the first customer expects them. */
export function firstForm(
  items: Items,
  preSelectedVendor: string | null | undefined,
  today: string,
): OrderForm {
  const [earliest] = items.flatMap((item) => item.expected_delivery_date ?? []).sort();
  const [supplier = null, another] = suppliersOf(items);
  return inOrder({
    supplierId: preSelectedVendor ?? (another ? null : supplier),
    warehouseId: null,
    orderDate: today,
    expectedDate: earliest ? shiftIsoDate(earliest, -7) : null,
    termsDays: 30,
    shipping: 0,
    discount: 0,
    notes: '',
    internalNotes: '',
  });
}

/** Moves the expected date to the order date where it lies before that. */
export const inOrder = (form: OrderForm): OrderForm =>
  form.expectedDate && form.expectedDate < form.orderDate ? { ...form, expectedDate: form.orderDate } : form;

export const optionsOf = (form: OrderForm, items: Items, taxRate: number): ManufacturingPOOptions => ({
  supplier_id: form.supplierId ?? '',
  warehouse_id: form.warehouseId,
  order_date: form.orderDate,
  expected_date: form.expectedDate,
  payment_terms_days: form.termsDays,
  shipping_cost: form.shipping ?? 0,
  discount_amount: form.discount ?? 0,
  itemTaxRates: Object.fromEntries(items.map((item) => [item.id, taxRate])),
  notes: form.notes,
  internal_notes: form.internalNotes,
});
