/*
 * Turns the status of an order, its payment or a goods receipt into the label and colours of a
 * badge, with an icon for orders. Orders and receipts are looked up in tables typed as `Record`,
 * so a status added to the type doesn't compile until it has a look here. All three lookups also
 * answer for a status they don't know.
 */
import { AMBER, BLUE, DEEP_AMBER, DEEP_RED, GREEN, GREY, PURPLE, RED, SLATE, TEAL } from '@/ui/cards/inks';
import type { BadgeLook } from '@/ui/cards/LookBadge';
import type { PlainName } from '@/ui/Glyph';
import type { GoodsReceiptStatus, PurchaseOrderStatus } from './records';

export const look = (label: string, color: string, background: string, icon?: PlainName): BadgeLook => ({
  label,
  color,
  background,
  icon,
});

const ORDER_LOOKS: Record<PurchaseOrderStatus, BadgeLook> = {
  draft: look('Draft', GREY, '#F3F4F6', 'edit'),
  pending: look('Pending', DEEP_AMBER, '#FEF3C7', 'clock'),
  approved: look('Approved', '#15803D', '#DCFCE7', 'shield'),
  rejected: look('Rejected', '#B91C1C', '#FEE2E2', 'slash'),
  sent: look('Sent', BLUE, '#EFF6FF', 'send'),
  ordered: look('Ordered', '#0369A1', '#E0F2FE', 'shopping-cart'),
  confirmed: look('Confirmed', PURPLE, '#F5F3FF', 'checkmark-done-outline'),
  partial: look('Partial', AMBER, '#FFFBEB', 'hourglass-outline'),
  received: look('Received', GREEN, '#ECFDF5', 'check-circle'),
  cancelled: look('Cancelled', RED, '#FEF2F2', 'x-circle'),
  closed: look('Closed', GREY, '#F9FAFB', 'lock'),
};

/**
 * The fallback is for a value that the type doesn't list, such as one newly stored in the
 * database.
 */
export const orderLook = (status: PurchaseOrderStatus) => ORDER_LOOKS[status] ?? ORDER_LOOKS.draft;

export function paymentLook(status: string | null) {
  if (status === 'paid') return look('Paid', GREEN, '#ECFDF5');
  // Null and any unknown status count as unpaid.
  return status === 'partial' ? look('Partial', AMBER, '#FFFBEB') : look('Unpaid', RED, '#FEE2E2');
}

const RECEIPT_LOOKS: Record<GoodsReceiptStatus, BadgeLook> = {
  draft: look('Draft', SLATE, '#F1F5F9'),
  pending_qc: look('Pending QC', DEEP_AMBER, '#FEF3C7'),
  partial: look('Partial', DEEP_AMBER, '#FEF3C7'),
  approved: look('Approved', '#15803D', '#DCFCE7'),
  rejected: look('Rejected', DEEP_RED, '#FEE2E2'),
  billed: look('Billed', TEAL, '#0F766E14'),
};

/**
 * Unlike an order, a receipt with an unknown status shows that status as its label instead of
 * passing for a draft.
 */
export const receiptLook = (status: GoodsReceiptStatus) =>
  RECEIPT_LOOKS[status] ?? look(status, SLATE, '#F1F5F9');
