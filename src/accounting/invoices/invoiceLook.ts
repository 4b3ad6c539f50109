import type { Look } from '@/ui/cards/LookBadge';
import type { InvoiceStatus } from '../records';
import type { AgingBucket } from './invoiceRows';

/** In the order of the list's filter. */
export const INVOICE_STATUS_LOOK: Readonly<Record<InvoiceStatus, Look>> = {
  unpaid: { label: 'Unpaid', color: '#3B82F6', background: '#DBEAFE', icon: 'clock' },
  partial: { label: 'Partial', color: '#F59E0B', background: '#FEF3C7', icon: 'pie-chart' },
  overdue: { label: 'Overdue', color: '#EF4444', background: '#FEE2E2', icon: 'alert-circle' },
  paid: { label: 'Paid', color: '#10B981', background: '#D1FAE5', icon: 'check-circle' },
  draft: { label: 'Draft', color: '#6B7280', background: '#F3F4F6', icon: 'edit-3' },
  cancelled: { label: 'Cancelled', color: '#6B7280', background: '#F3F4F6', icon: 'x-circle' },
  refunded: { label: 'Refunded', color: '#8B5CF6', background: '#EDE9FE', icon: 'rotate-ccw' },
};

export const AGE_LOOK: Readonly<Record<AgingBucket, Pick<Look, 'label' | 'color'>>> = {
  current: { label: 'Current', color: '#10B981' },
  '0-30': { label: '0-30 Days', color: '#3B82F6' },
  '30-60': { label: '30-60 Days', color: '#F59E0B' },
  '60-90': { label: '60-90 Days', color: '#F97316' },
  '90+': { label: '90+ Days', color: '#EF4444' },
};

export const GREEN = '#10B981';
export const RED = '#EF4444';
