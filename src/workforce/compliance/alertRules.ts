import { daysBetween } from '@/app/company/tenantClock';
import type { Look } from '@/ui/cards/LookBadge';
import type { ComplianceAlertRecord } from '../records';

type Alert = Pick<ComplianceAlertRecord, 'status' | 'priority' | 'due_date'>;

const PENDING = { label: 'Pending', color: '#D97706', backgroundColor: '#FEF3C7', rank: 2 };
const STATUSES: Record<string, typeof PENDING> = {
  overdue: { label: 'Overdue', color: '#991B1B', backgroundColor: '#FEE2E2', rank: 0 },
  escalated: { label: 'Escalated', color: '#DC2626', backgroundColor: '#FEE2E2', rank: 1 },
  acknowledged: { label: 'Acknowledged', color: '#3B82F6', backgroundColor: '#DBEAFE', rank: 3 },
  resolved: { label: 'Resolved', color: '#059669', backgroundColor: '#D1FAE5', rank: 4 },
};

const MEDIUM: Look & { rank: number } = {
  label: 'Medium',
  color: '#D97706',
  background: '#FEF3C7',
  icon: 'alert-triangle',
  rank: 2,
};
const PRIORITIES: Record<string, typeof MEDIUM> = {
  critical: { label: 'Critical', color: '#DC2626', background: '#FEE2E2', icon: 'alert-circle', rank: 0 },
  high: { label: 'High', color: '#EA580C', background: '#FFF7ED', icon: 'alert-triangle', rank: 1 },
  low: { label: 'Low', color: '#3B82F6', background: '#DBEAFE', icon: 'info', rank: 3 },
};

const OTHER: Omit<Look, 'background'> = { label: 'Other', icon: 'file', color: '#6B7280' };
const CATEGORIES: Record<string, typeof OTHER> = {
  visa: { label: 'Visa', icon: 'credit-card', color: '#7C3AED' },
  // The icon set has no identity card.
  labor_card: { label: 'Labor Card', icon: 'user-check', color: '#2563EB' },
  passport: { label: 'Passport', icon: 'globe', color: '#059669' },
  contract: { label: 'Contract', icon: 'file-text', color: '#D97706' },
  certification: { label: 'Certification', icon: 'award', color: '#EC4899' },
  medical: { label: 'Medical', icon: 'activity', color: '#DC2626' },
  other: OTHER,
};

export const statusLook = ({ status }: Alert) => STATUSES[status] ?? PENDING;
export const priorityLook = ({ priority }: Alert) => PRIORITIES[priority] ?? MEDIUM;

export function categoryLook(key: string | null, unknownLabel = OTHER.label): Look {
  const category = CATEGORIES[key ?? ''] ?? { ...OTHER, label: unknownLabel };
  return { ...category, background: `${category.color}15` };
}

/** Sorts alerts by status, then priority, then due date. */
export const sortAlerts = <Row extends Alert>(alerts: Row[]) =>
  [...alerts].sort(
    (a, b) =>
      statusLook(a).rank - statusLook(b).rank ||
      priorityLook(a).rank - priorityLook(b).rank ||
      (a.due_date && b.due_date ? a.due_date.localeCompare(b.due_date) : 0),
  );

/** The calendar days that are left, in the card's words and in the sheet's. A resolved alert has none. */
export function timeLeft({ due_date, status }: Alert, today: string) {
  if (!due_date || status === 'resolved') return null;
  const days = Math.round(daysBetween(today, due_date));
  const words = (short: string, long: string, color: string, band = color) => ({
    days,
    short,
    long,
    color,
    band,
  });
  if (days < 0) return words(`${-days}d overdue`, `${-days} days overdue`, '#DC2626');
  if (days === 0) return words('Due today', 'Due today', '#DC2626');
  return words(
    `${days}d left`,
    `${days} days remaining`,
    days <= 7 ? '#EA580C' : '#059669',
    days > 7 && days <= 30 ? '#D97706' : undefined,
  );
}

export const isOverdue = (alert: Alert, today: string) =>
  alert.status === 'overdue' || (timeLeft(alert, today)?.days ?? 0) < 0;

export function countAlerts(alerts: Alert[], today: string) {
  const count = (test: (alert: Alert) => boolean) => alerts.filter(test).length;
  return {
    all: alerts.length,
    pending: count(({ status }) => status === 'pending'),
    overdue: count((alert) => isOverdue(alert, today)),
    urgent: count(({ priority }) => priority === 'critical' || priority === 'high'),
    resolved: count(({ status }) => status === 'resolved'),
  };
}
