import type { ApprovalPriority } from '@/approvals/approvalPriority';
import type { FeatherName } from '@/ui/iconName';

interface Look {
  label: string;
  color: string;
  icon: FeatherName;
}

export const PRIORITY_LOOKS: Readonly<Record<ApprovalPriority, Look & { background: string }>> = {
  high: { label: 'HIGH PRIORITY', color: '#EF4444', background: '#FEE2E2', icon: 'alert-circle' },
  medium: { label: 'MEDIUM PRIORITY', color: '#F59E0B', background: '#FEF3C7', icon: 'alert-triangle' },
  low: { label: 'LOW PRIORITY', color: '#10B981', background: '#D1FAE5', icon: 'info' },
};

const TYPE_LOOKS: Readonly<Record<string, Look>> = {
  approval: { label: 'Approval', color: '#3B82F6', icon: 'check-circle' },
  task: { label: 'Task', color: '#8B5CF6', icon: 'check-square' },
  alert: { label: 'Alert', color: '#EF4444', icon: 'alert-circle' },
  followup: { label: 'Follow-up', color: '#F59E0B', icon: 'phone' },
  customer_assigned: { label: 'Customer Assigned', color: '#10B981', icon: 'user-plus' },
};

export const lookOfType = (type: string): Look =>
  TYPE_LOOKS[type] ?? { label: 'Notification', color: '#6B7280', icon: 'bell' };
