/*
 * Gives the priority and the type of a notice their badge label, colour and icon.
 */
import type { ApprovalPriority } from '@/approvals/approvalPriority';
import type { FeatherName } from '@/ui/iconName';
import { PRIORITY_LOOKS } from '../approvalLook';

/**
 * Has no background: priorities add one, and for types the badge's caller supplies it.
 */
interface Look {
  label: string;
  color: string;
  icon: FeatherName;
}

/**
 * The shared look is spread first, so the label and icon written here win.
 */
export const PRIORITY_MARKS: Readonly<Record<ApprovalPriority, Look & { background: string }>> = {
  high: { ...PRIORITY_LOOKS.high, label: 'HIGH PRIORITY', icon: 'alert-circle' },
  medium: { ...PRIORITY_LOOKS.medium, label: 'MEDIUM PRIORITY', icon: 'alert-triangle' },
  low: { ...PRIORITY_LOOKS.low, label: 'LOW PRIORITY', icon: 'info' },
};

const TYPE_LOOKS: Readonly<Record<string, Look>> = {
  approval: { label: 'Approval', color: '#3B82F6', icon: 'check-circle' },
  task: { label: 'Task', color: '#8B5CF6', icon: 'check-square' },
  alert: { label: 'Alert', color: '#EF4444', icon: 'alert-circle' },
  followup: { label: 'Follow-up', color: '#F59E0B', icon: 'phone' },
  customer_assigned: { label: 'Customer Assigned', color: '#10B981', icon: 'user-plus' },
};

/**
 * An unlisted type such as "reminder" gets the grey bell instead of undefined.
 */
export const lookOfType = (type: string): Look =>
  TYPE_LOOKS[type] ?? { label: 'Notification', color: '#6B7280', icon: 'bell' };
