import { minutesOf } from '@/customers/visits/visitTime';
import type { SalesSessionRecord } from '@/sales/sessions/sessionRecords';
import { SALESMAN, type WorkerNames, workerName } from '../workerName';

const STORED = [
  'id',
  'session_number',
  'started_at',
  'ended_at',
  'products_scanned',
  'products_added_to_bucket',
  'total_enquiry_value',
  'status',
  'outcome',
  'is_revisit',
  'visit_number',
  'days_since_last_visit',
] as const;
type Stored = Pick<SalesSessionRecord, (typeof STORED)[number]>;

export const LISTED_COLUMNS: string = `${STORED.join(', ')}, customer:customers(code, name), ${SALESMAN}`;

export interface ListedSession extends Stored {
  customer: { code: string | null; name: string | null } | null;
  salesman: WorkerNames | null;
}

/** One session as a list shows it. */
export interface SessionListItem extends Stored {
  customer_name: string;
  customer_code: string | null;
  salesman_name: string;
  salesman_code: string | null;
  /** For a running session up to the moment at which it was read. */
  duration_minutes: number;
}

export const listItemOf = ({ customer, salesman, ...session }: ListedSession): SessionListItem => ({
  ...session,
  products_scanned: session.products_scanned ?? 0,
  products_added_to_bucket: session.products_added_to_bucket ?? 0,
  total_enquiry_value: session.total_enquiry_value ?? 0,
  customer_name: customer?.name || 'Walk-in',
  customer_code: customer?.code ?? null,
  salesman_name: workerName(salesman),
  salesman_code: salesman?.employee_code ?? null,
  duration_minutes: minutesOf(session),
});

/** Whether a session passes a status filter whose key is a status or "all". */
export const hasStatus = (key: string) => (session: SessionListItem) =>
  key === 'all' || session.status === key;
