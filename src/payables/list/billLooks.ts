import { AMBER, BLUE, GREEN, GREY, PURPLE, RED } from '@/ui/cards/inks';
import type { Look } from '@/ui/cards/LookBadge';
import type { VendorBillRecord, VendorBillStatus } from '../records';

const STATUSES: Readonly<Record<VendorBillStatus, Look>> = {
  unpaid: { label: 'Unpaid', icon: 'clock', color: AMBER, background: '#FEF3C7' },
  partial: { label: 'Partial', icon: 'pie-chart', color: BLUE, background: '#DBEAFE' },
  paid: { label: 'Paid', icon: 'check-circle', color: GREEN, background: '#D1FAE5' },
  overdue: { label: 'Overdue', icon: 'alert-triangle', color: RED, background: '#FEE2E2' },
  cancelled: { label: 'Cancelled', icon: 'x-circle', color: GREY, background: '#F3F4F6' },
  pending_approval: { label: 'Pending Approval', icon: 'shield', color: PURPLE, background: '#F3E8FF' },
};

export const statusLook = (status: VendorBillStatus) => STATUSES[status] ?? STATUSES.unpaid;

export const tinted = (label: string, icon: Look['icon'], color: string): Look => ({
  label,
  icon,
  color,
  background: `${color}1F`,
});

const SOURCES: Readonly<Record<string, Look>> = {
  document_ai: tinted('AI Scanned', 'cpu', PURPLE),
  grn: tinted('From GRN', 'package', BLUE),
  po: tinted('From PO', 'file-text', GREEN),
  manual: tinted('Manual', 'edit-3', GREY),
};

export const sourceLook = ({ source }: VendorBillRecord): Look | undefined => SOURCES[source ?? 'manual'];

const MATCHES = {
  matched: { line: '3-Way Match ✓', title: 'All Documents Match', icon: 'check-circle', color: GREEN },
  partial: { line: 'Partial Match', title: 'Partial Match', icon: 'alert-circle', color: AMBER },
  mismatch: { line: 'Mismatch', title: 'Mismatch Detected', icon: 'alert-circle', color: RED },
} as const;

/** None for a bill that has not been compared. */
export const matchLook = ({ match_status }: VendorBillRecord) =>
  !match_status || match_status === 'pending' ? null : (MATCHES[match_status] ?? MATCHES.mismatch);
