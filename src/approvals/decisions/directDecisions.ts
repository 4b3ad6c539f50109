/**
 * No screen uses this file yet. Its decisions are written straight to a record that has no levels; whatever went through a rule is
 * decided by `takeApprovalAction` alone.
 */

import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { ChangedMeanwhile } from '@/app/backend/commit/errors';
import { update } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';

interface PendingApproval {
  kind: 'quote' | 'leave' | 'purchase_order';
  id: string;
  createdAt: string;
  /** The row with its customer, its worker and leave type, or its supplier. */
  record: Record<string, unknown>;
}

type Row = Record<string, unknown> & { id: string; created_at: string };

const SOURCES = [
  { kind: 'quote', table: 'quotes', status: 'sent', columns: '*, customer:customers(name)' },
  {
    kind: 'leave',
    table: 'wos_leave_applications',
    status: 'pending',
    columns:
      '*, worker:wos_workers!wos_leave_applications_worker_id_fkey(first_name, last_name), leave_type:wos_leave_types(name)',
  },
  {
    kind: 'purchase_order',
    table: 'purchase_orders',
    status: 'pending',
    columns: '*, supplier:suppliers(name)',
  },
] as const;

/** The newest ten of each kind, newest first. A kind that can't be read is left out. */
export async function getPendingApprovals(companyId: string): Promise<PendingApproval[]> {
  const lists = await Promise.all(
    SOURCES.map(async ({ kind, table, status, columns }) => {
      const { data } = await supabase
        .from(table)
        .select(columns)
        .eq('company_id', companyId)
        .eq('status', status)
        .order('created_at', { ascending: false })
        .limit(10)
        .overrideTypes<Row[], { merge: false }>();
      return (data ?? []).map((record) => ({ kind, id: record.id, createdAt: record.created_at, record }));
    }),
  );
  return lists.flat().sort((a, b) => b.createdAt.localeCompare(a.createdAt));
}

export async function getApprovalStats(companyId: string) {
  const [quotes, leaves, purchaseOrders] = await Promise.all(
    SOURCES.map(async ({ table, status }) => {
      const { count } = await supabase
        .from(table)
        .select('id', { count: 'exact', head: true })
        .eq('company_id', companyId)
        .eq('status', status);
      return count ?? 0;
    }),
  );
  const counts = { quotes: quotes ?? 0, leaves: leaves ?? 0, purchaseOrders: purchaseOrders ?? 0 };
  return { ...counts, total: counts.quotes + counts.leaves + counts.purchaseOrders };
}

const [QUOTE, LEAVE, PURCHASE_ORDER] = SOURCES;

/** Decides a record that still waits for it. `stamps` are the columns that nobody has entered. */
async function decide(
  { table, status }: (typeof SOURCES)[number],
  id: string,
  decision: { status: string; rejection_reason?: string },
  stamps = {},
) {
  const set = { ...decision, ...stamps, updated_at: nowIso() };
  await commit({ on: [table, id], typed: decision }, [update(table, { id }, { set, was: { status } })]).catch(
    (error) => {
      throw error instanceof ChangedMeanwhile ? new Error('This has already been decided.') : error;
    },
  );
}

export const approveQuote = (id: string) => decide(QUOTE, id, { status: 'accepted' });
export const rejectQuote = (id: string) => decide(QUOTE, id, { status: 'rejected' });

export const rejectLeave = (id: string, approverId: string, reason: string) =>
  decide(
    LEAVE,
    id,
    { status: 'rejected', rejection_reason: reason },
    { approver_id: approverId, approved_at: nowIso() },
  );

const decideOrder = (id: string, approverId: string, status: string) =>
  decide(PURCHASE_ORDER, id, { status }, { approved_by: approverId, approved_at: nowIso() });
export const approvePurchaseOrder = (id: string, approverId: string) =>
  decideOrder(id, approverId, 'approved');
export const rejectPurchaseOrder = (id: string, approverId: string) =>
  decideOrder(id, approverId, 'rejected');
