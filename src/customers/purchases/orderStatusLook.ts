/** How an order's status is called and drawn; the icons are Feather's. */
export const ORDER_STATUS_CONFIG = {
  draft: { label: 'Draft', color: '#6B7280', background: '#F3F4F6', icon: 'edit-3' },
  confirmed: { label: 'Confirmed', color: '#3B82F6', background: '#DBEAFE', icon: 'check' },
  processing: { label: 'Processing', color: '#8B5CF6', background: '#EDE9FE', icon: 'loader' },
  ready: { label: 'Ready', color: '#0D9488', background: '#CCFBF1', icon: 'box' },
  partial_delivery: { label: 'Partial', color: '#F59E0B', background: '#FEF3C7', icon: 'truck' },
  delivered: { label: 'Delivered', color: '#10B981', background: '#D1FAE5', icon: 'check-circle' },
  completed: { label: 'Completed', color: '#059669', background: '#D1FAE5', icon: 'check-circle' },
  cancelled: { label: 'Cancelled', color: '#EF4444', background: '#FEE2E2', icon: 'x-circle' },
  on_hold: { label: 'On Hold', color: '#6B7280', background: '#F3F4F6', icon: 'pause-circle' },
} as const;

export type OrderStatus = keyof typeof ORDER_STATUS_CONFIG;

export const isOrderStatus = (status: string): status is OrderStatus =>
  Object.hasOwn(ORDER_STATUS_CONFIG, status);

/** A status that the app does not know looks like a draft. */
export const orderStatusLook = (status?: string | null) =>
  ORDER_STATUS_CONFIG[status && isOrderStatus(status) ? status : 'draft'];

const UNPAID = { label: 'Unpaid', color: '#EF4444', backgroundColor: '#FEE2E2' };

const PAYMENT_STATUS: Readonly<Record<string, typeof UNPAID>> = {
  unpaid: UNPAID,
  partial: { label: 'Partially paid', color: '#F59E0B', backgroundColor: '#FEF3C7' },
  paid: { label: 'Paid', color: '#10B981', backgroundColor: '#D1FAE5' },
  refunded: { label: 'Refunded', color: '#6B7280', backgroundColor: '#F3F4F6' },
};

export const paymentStatusLook = (status?: string | null) => PAYMENT_STATUS[status ?? ''] ?? UNPAID;
