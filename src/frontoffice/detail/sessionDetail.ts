import { isOwnedByUser, type OwnerIds } from '@/app/access/ownership';
import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';
import { holdsText } from '@/app/backend/searchText';
import { enquiriesOf } from '@/sales/cart/enquiries';
import type { SalesSessionRecord } from '@/sales/sessions/sessionRecords';
import { workingStaff } from '@/workforce/workers/workers';
import { SALESMAN, WORKER_NAMES, type WorkerNames, workerName } from '../workerName';

const STORED = [
  'id',
  'session_number',
  'started_at',
  'ended_at',
  'products_scanned',
  'status',
  'outcome',
  'notes',
  'salesman_id',
  'salesman_worker_id',
  'assigned_by',
  'customer_id',
] as const;

export interface SessionDetail extends Pick<SalesSessionRecord, (typeof STORED)[number]> {
  customer: {
    id: string;
    name: string;
    code: string | null;
    phone: string | null;
    email: string | null;
    city: string | null;
  } | null;
  salesman: WorkerNames | null;
}

export async function loadSession(companyId: string, sessionId: string): Promise<SessionDetail | null> {
  const columns: string = `${STORED.join(', ')}, customer:customers(id, name, code, phone, email, city), ${SALESMAN}`;
  const { data } = await supabase
    .from('sales_sessions')
    .select(columns)
    .match({ company_id: companyId, id: sessionId })
    .maybeSingle()
    .throwOnError();
  return data as SessionDetail | null;
}

/** Whether an employee may open the session. With a role that shows only their own, they must be its salesman, or have assigned it at the desk. */
export const maySee = (session: SessionDetail, ids: OwnerIds, dataScope: (screen: string) => string) =>
  dataScope('sessions') !== 'own' ||
  isOwnedByUser('sessions', session, ids) ||
  (dataScope('frontoffice') === 'own' && isOwnedByUser('frontoffice', session, ids));

export interface Enquiry {
  id: string;
  action: string;
  quantity_enquired: number | null;
  unit_price_at_enquiry: number | null;
  /** None for a made-to-order item. */
  products: { name: string; sku: string | null } | null;
}

export const loadEnquiries = (companyId: string, sessionId: string) =>
  readAll<Enquiry>(() =>
    enquiriesOf(
      companyId,
      sessionId,
      'id, action, quantity_enquired, unit_price_at_enquiry, products:product_id(name, sku)',
    ).order('created_at'),
  );

export interface TransferCandidate {
  /** Of the worker. */
  id: string;
  user_id: string;
  name: string;
  employee_code: string | null;
  designation: string | null;
}

type CandidateRow = WorkerNames &
  Pick<TransferCandidate, 'id' | 'user_id'> & { designation: { name: string } | null };

/** Workers to whom a session can be handed over, by a part of their name or code. They need a user account. */
export async function findTransferCandidates(
  companyId: string,
  text: string,
  servingWorkerId: string | null,
): Promise<TransferCandidate[]> {
  const { data } = await workingStaff(
    companyId,
    `id, user_id, ${WORKER_NAMES}, designation:wos_designations(name)`,
  )
    .not('user_id', 'is', null)
    .or(holdsText(WORKER_NAMES.split(', '), text))
    .order('first_name')
    .limit(10)
    .throwOnError();
  return (data as unknown as CandidateRow[])
    .filter(({ id }) => id !== servingWorkerId)
    .map((worker) => ({
      id: worker.id,
      user_id: worker.user_id,
      name: workerName(worker),
      employee_code: worker.employee_code,
      designation: worker.designation?.name ?? null,
    }));
}
