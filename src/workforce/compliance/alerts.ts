import { getCurrentUserId } from '@/app/backend/client';
import { nowIso } from '@/app/backend/nowIso';
import { listRows, WORKER_NAME } from '../companyRows';
import { changeStatus } from '../decisions';
import type { ComplianceAlertRecord } from '../records';

const table = 'wos_compliance_alerts';

export const getComplianceAlerts = (
  companyId: string,
  filter: { status?: string; category?: string; priority?: string } = {},
) =>
  listRows<ComplianceAlertRecord>(table, companyId, {
    columns: `*, worker:worker_id(${WORKER_NAME})`,
    equal: { status: filter.status, alert_category: filter.category, priority: filter.priority },
    order: 'due_date',
  });

type Step = 'acknowledged' | 'resolved';

/** The columns for an alert that is acknowledged or resolved: its status, the signed-in user and the time. */
export const alertStep = (status: Step) => ({
  status,
  [`${status}_by`]: getCurrentUserId(),
  [`${status}_at`]: nowIso(),
});

const moveAlert = (id: string, step: Step, isOpen: (status: string) => boolean) =>
  changeStatus<ComplianceAlertRecord>({
    table,
    id,
    noun: 'alert',
    isOpen,
    change: alertStep(step),
    by: `${step}_by`,
  });

export const acknowledgeAlert = (id: string) =>
  moveAlert(id, 'acknowledged', (status) => status === 'pending');
export const resolveAlert = (id: string) => moveAlert(id, 'resolved', (status) => status !== 'resolved');
