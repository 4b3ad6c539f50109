import type { Look } from '@/ui/cards/LookBadge';

/** How a delivery note's status, or that of an order line on it, is called and drawn; the icons are Feather's. */
export const DELIVERY_LOOKS = {
  pending: { label: 'Pending', icon: 'clock', color: '#F59E0B', background: '#FEF3C7' },
  ready: { label: 'Ready', icon: 'package', color: '#06B6D4', background: '#CFFAFE' },
  assigned: { label: 'Assigned', icon: 'user-check', color: '#3B82F6', background: '#DBEAFE' },
  in_transit: { label: 'In Transit', icon: 'truck', color: '#8B5CF6', background: '#EDE9FE' },
  delivered: { label: 'Delivered', icon: 'check-circle', color: '#10B981', background: '#D1FAE5' },
  failed: { label: 'Failed', icon: 'x-circle', color: '#EF4444', background: '#FEE2E2' },
  returned: { label: 'Returned', icon: 'rotate-ccw', color: '#6B7280', background: '#F3F4F6' },
  partial: { label: 'Partial', icon: 'pie-chart', color: '#F97316', background: '#FFEDD5' },
  cancelled: { label: 'Cancelled', icon: 'slash', color: '#6B7280', background: '#F3F4F6' },
  awaiting_procurement: { label: 'Awaiting', icon: 'clock', color: '#6366F1', background: '#E0E7FF' },
  po_raised: { label: 'PO Raised', icon: 'file-text', color: '#8B5CF6', background: '#EDE9FE' },
  ready_to_deliver: { label: 'Ready', icon: 'package', color: '#06B6D4', background: '#CFFAFE' },
} as const satisfies Record<string, Look>;

/** A status that is missing or unknown looks like a pending one. */
export const deliveryLook = (status?: string | null): Look =>
  status && Object.hasOwn(DELIVERY_LOOKS, status)
    ? DELIVERY_LOOKS[status as keyof typeof DELIVERY_LOOKS]
    : DELIVERY_LOOKS.pending;
