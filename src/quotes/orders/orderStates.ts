import { isOrderStatus, type OrderStatus } from '@/customers/purchases/orderStatusLook';

const TRANSITIONS: Readonly<Partial<Record<OrderStatus, readonly OrderStatus[]>>> = {
  draft: ['confirmed'],
  confirmed: ['processing', 'on_hold'],
  processing: ['ready', 'on_hold'],
  ready: ['delivered'],
  partial_delivery: ['delivered'],
  delivered: ['completed'],
  on_hold: ['confirmed'],
};

/** The statuses to which the order can be moved from here. */
export const nextOrderStatuses = (status?: string | null): readonly OrderStatus[] =>
  (status && isOrderStatus(status) && TRANSITIONS[status]) || [];
