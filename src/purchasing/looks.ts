/*
 * Maps the statuses of orders, payments and receipts to the label, colours and icon of a badge,
 * and holds the styles that purchasing cards share. Screens go through orderLook, paymentLook and
 * receiptLook, which also answer for a status that the tables don't know. The tables are built
 * once, when the module loads.
 */
import { StyleSheet } from 'react-native';
import type { BadgeLook } from '@/ui/cards/LookBadge';
import type { FeatherName } from '@/ui/iconName';
import { theme } from '@/ui/theme';
import type { GoodsReceiptStatus, PurchaseOrderStatus } from './records';

export const DEEP_GREEN = '#064E3B';
export const TEAL = '#0F766E';
export const AMBER = '#B45309';
export const RED = '#DC2626';
export const GREY = '#64748B';

/**
 * Without an icon the field is undefined, as in the payment and receipt looks.
 */
export const look = (label: string, color: string, background: string, icon?: FeatherName): BadgeLook => ({
  label,
  color,
  background,
  icon,
});

/**
 * The Record type demands an entry for each status, so a status added to the type fails to compile
 * until it has a look here.
 */
const ORDER_LOOKS: Record<PurchaseOrderStatus, BadgeLook> = {
  draft: look('Draft', '#6B7280', '#F3F4F6', 'edit'),
  pending: look('Pending', AMBER, '#FEF3C7', 'clock'),
  approved: look('Approved', '#15803D', '#DCFCE7', 'shield'),
  rejected: look('Rejected', '#B91C1C', '#FEE2E2', 'slash'),
  sent: look('Sent', '#3B82F6', '#EFF6FF', 'send'),
  ordered: look('Ordered', '#0369A1', '#E0F2FE', 'shopping-cart'),
  confirmed: look('Confirmed', '#8B5CF6', '#F5F3FF', 'check'),
  partial: look('Partial', '#F59E0B', '#FFFBEB', 'loader'),
  received: look('Received', '#10B981', '#ECFDF5', 'check-circle'),
  cancelled: look('Cancelled', '#EF4444', '#FEF2F2', 'x-circle'),
  closed: look('Closed', '#6B7280', '#F9FAFB', 'lock'),
};

/**
 * The types rule out an unknown status, but stored data might hold one; it is then shown as a
 * draft instead of breaking the badge.
 */
export const orderLook = (status: PurchaseOrderStatus) => ORDER_LOOKS[status] ?? ORDER_LOOKS.draft;

/**
 * Null and any status other than 'paid' or 'partial' are shown as unpaid.
 */
export function paymentLook(status: string | null) {
  if (status === 'paid') return look('Paid', '#10B981', '#ECFDF5');
  return status === 'partial' ? look('Partial', '#F59E0B', '#FFFBEB') : look('Unpaid', '#EF4444', '#FEE2E2');
}

/**
 * The last two digits of the billed background are its opacity: hexadecimal 14 is 20 of 255, so
 * about 8% of TEAL.
 */
const RECEIPT_LOOKS: Record<GoodsReceiptStatus, BadgeLook> = {
  draft: look('Draft', GREY, '#F1F5F9'),
  pending_qc: look('Pending QC', AMBER, '#FEF3C7'),
  partial: look('Partial', AMBER, '#FEF3C7'),
  approved: look('Approved', '#15803D', '#DCFCE7'),
  rejected: look('Rejected', RED, '#FEE2E2'),
  billed: look('Billed', TEAL, '#0F766E14'),
};

/**
 * Unlike orderLook, an unknown status keeps its own text as the label, in grey, so it isn't
 * mistaken for a known one.
 */
export const receiptLook = (status: GoodsReceiptStatus) =>
  RECEIPT_LOOKS[status] ?? look(status, GREY, '#F1F5F9');

const { text, neutral } = theme.colors;

/** What the cards of purchasing share. */
export const shared = StyleSheet.create({
  card: { gap: 10 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  fill: { flex: 1 },
  texts: { flex: 1, gap: 2 },
  ruled: { paddingTop: 10, borderTopWidth: 1, borderTopColor: neutral.border },
  title: { fontSize: 15, fontWeight: '700', color: text.primary },
  text: { fontSize: 14, lineHeight: 20, color: text.primary },
  detail: { fontSize: 13, lineHeight: 18, color: text.secondary },
  caption: { fontSize: 12, fontWeight: '700', letterSpacing: 0.6, color: text.secondary },
  /** The content of a scrolled screen. */
  page: { flexGrow: 1, gap: 12, paddingHorizontal: 16 },
});
