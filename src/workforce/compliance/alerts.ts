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

const moveAlert = (id: string, step: Step, isOpen: (status: string) => boolean) =>
  changeStatus<ComplianceAlertRecord>({
    table,
    id,
    noun: 'alert',
    isOpen,
    typed: { status: step },
    by: `${step}_by`,
    at: `${step}_at`,
  });

export const acknowledgeAlert = (id: string) =>
  moveAlert(id, 'acknowledged', (status) => status === 'pending');
export const resolveAlert = (id: string) => moveAlert(id, 'resolved', (status) => status !== 'resolved');
