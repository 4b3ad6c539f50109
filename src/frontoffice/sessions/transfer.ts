import { supabase } from '@/app/backend/client';
import { isOutcomeUnknown } from '@/app/backend/failures';
import { changeTime, isChangedAt } from '@/app/backend/writing/changeTime';
import { conditionalUpdate, readRow } from '@/app/backend/writing/conditionalUpdate';
import { readOpenSessions } from '@/sales/sessions/openSessions';
import type { SalesSessionRecord } from '@/sales/sessions/sessionRecords';
import { SessionChanged } from './sessionChanges';

export interface Successor {
  /** The worker's. */
  id: string;
  user_id: string;
}

/** A transfer from its first write until the customer is known to have a session again. */
interface Transfer {
  before: SalesSessionRecord;
  /** The end written to the old session, by which this transfer is told from a colleague's. */
  endedAt: string;
  /** For whom a session was asked, and which ones they had before. */
  asked?: { userId: string; known: string[] };
}

const TABLE = 'sales_sessions';
const NOTE = 'Transferred to another salesman';

const unfinished = new Map<string, Transfer>();

/** This phone has closed the session, and its customer may still be waiting for the next one. */
export function isTransferUnfinished({
  id,
  status,
  ended_at,
}: Pick<SalesSessionRecord, 'id' | 'status' | 'ended_at'>) {
  const transfer = unfinished.get(id);
  return !!transfer && status === 'transferred' && isChangedAt({ updated_at: ended_at }, transfer.endedAt);
}

/**
 * Closes an active session and opens one for the same customer with another salesman. When that fails the old one runs on; when
 * even that cannot be brought about, the next call goes on where this one broke off.
 */
export async function transferSession(
  companyId: string,
  sessionId: string,
  successor: Successor,
): Promise<void> {
  const transfer = await close({ id: sessionId, company_id: companyId });
  const landed = await hasLanded(transfer);
  if (!landed) await openOrPutBack(transfer, successor);
  unfinished.delete(sessionId);
  if (transfer.asked?.userId !== successor.user_id) throw new SessionChanged('transferred');
}

async function close(match: { id: string; company_id: string }): Promise<Transfer> {
  const earlier = unfinished.get(match.id);
  if (earlier && isTransferUnfinished(await readRow<SalesSessionRecord>(TABLE, match))) return earlier;

  const endedAt = changeTime();
  const { before } = await conditionalUpdate<SalesSessionRecord>(
    {
      table: TABLE,
      match,
      guard: ['status', 'notes', 'customer_id'],
      change: ({ status, notes }) => {
        if (status !== 'active') throw new SessionChanged(status);
        return {
          status: 'transferred',
          ended_at: endedAt,
          notes: notes ? `${notes}\n${NOTE}` : NOTE,
          updated_at: endedAt,
        };
      },
    },
    // Noted first: the write can land without our ever hearing of it.
    async (row) => void unfinished.set(match.id, { before: row, endedAt }),
  );
  const transfer = { before, endedAt };
  unfinished.set(match.id, transfer);
  return transfer;
}

async function openOrPutBack(transfer: Transfer, { id, user_id }: Successor) {
  const { before } = transfer;
  try {
    transfer.asked = { userId: user_id, known: await openSessionsOf(user_id, before) };
    const { data } = await supabase
      .rpc('create_sales_session', {
        p_company_id: before.company_id,
        p_salesman_id: user_id,
        p_salesman_worker_id: id,
        p_customer_id: before.customer_id,
      })
      .throwOnError();
    if (!data?.success) throw new Error(data?.error || 'Failed to transfer session');
  } catch (error) {
    // While nobody can tell whether there is a successor, the old session stays closed: the customer must not get two.
    if (isOutcomeUnknown(error) && (await hasLanded(transfer))) return;
    await putBack(transfer);
    throw error;
  }
}

async function hasLanded({ asked, before }: Transfer) {
  return !!asked && (await openSessionsOf(asked.userId, before)).some((id) => !asked.known.includes(id));
}

async function openSessionsOf(
  userId: string,
  { company_id, customer_id }: SalesSessionRecord,
): Promise<string[]> {
  const open = await readOpenSessions({ companyId: company_id, salesmanId: userId, customerId: customer_id });
  return open.map(({ id }) => id);
}

async function putBack({ before: { id, company_id, status, ended_at, notes }, endedAt }: Transfer) {
  const { error } = await supabase
    .from(TABLE)
    .update({ status, ended_at, notes, updated_at: changeTime() })
    .match({ id, company_id, status: 'transferred', ended_at: endedAt });
  if (error) console.error('[SessionDetail] The session could not be put back:', error);
  else unfinished.delete(id);
}
