import { StyleSheet } from 'react-native';
import type { IconName } from '@/ui/iconName';
import { theme } from '@/ui/theme';
import type { GoodsReceiptStatus, PurchaseOrderStatus } from './records';

export const DEEP_GREEN = '#064E3B';
export const TEAL = '#0F766E';
export const AMBER = '#B45309';
export const RED = '#DC2626';
export const GREY = '#64748B';

export interface StatusLook {
  label: string;
  color: string;
  background: string;
  icon?: IconName;
}

export const look = (label: string, color: string, background: string, icon?: IconName): StatusLook => ({
  label,
  color,
  background,
  icon,
});

const ORDER_LOOKS: Record<PurchaseOrderStatus, StatusLook> = {
  draft: look('Draft', '#6B7280', '#F3F4F6', 'create-outline'),
  pending: look('Pending', AMBER, '#FEF3C7', 'time-outline'),
  approved: look('Approved', '#15803D', '#DCFCE7', 'shield-checkmark-outline'),
  rejected: look('Rejected', '#B91C1C', '#FEE2E2', 'ban-outline'),
  sent: look('Sent', '#3B82F6', '#EFF6FF', 'paper-plane-outline'),
  ordered: look('Ordered', '#0369A1', '#E0F2FE', 'cart-outline'),
  confirmed: look('Confirmed', '#8B5CF6', '#F5F3FF', 'checkmark-done-outline'),
  partial: look('Partial', '#F59E0B', '#FFFBEB', 'hourglass-outline'),
  received: look('Received', '#10B981', '#ECFDF5', 'checkmark-circle-outline'),
  cancelled: look('Cancelled', '#EF4444', '#FEF2F2', 'close-circle-outline'),
  closed: look('Closed', '#6B7280', '#F9FAFB', 'lock-closed-outline'),
};

export const orderLook = (status: PurchaseOrderStatus) => ORDER_LOOKS[status] ?? ORDER_LOOKS.draft;

export function paymentLook(status: string | null) {
  if (status === 'paid') return look('Paid', '#10B981', '#ECFDF5');
  return status === 'partial' ? look('Partial', '#F59E0B', '#FFFBEB') : look('Unpaid', '#EF4444', '#FEE2E2');
}

const RECEIPT_LOOKS: Record<GoodsReceiptStatus, StatusLook> = {
  draft: look('Draft', GREY, '#F1F5F9'),
  pending_qc: look('Pending QC', AMBER, '#FEF3C7'),
  partial: look('Partial', AMBER, '#FEF3C7'),
  approved: look('Approved', '#15803D', '#DCFCE7'),
  rejected: look('Rejected', RED, '#FEE2E2'),
  billed: look('Billed', TEAL, '#0F766E14'),
};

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
