import { commit } from '@/app/backend/commit/commit';
import { ChangedMeanwhile, PartlyRecorded, Refused } from '@/app/backend/commit/errors';
import { answerOf, callForSuccess, update, updateAll } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import type { SalesSessionRecord, SessionStartResult } from '@/sales/sessions/sessionRecords';
import type { TransferCandidate } from '../detail/sessionDetail';

/** Makes a completed session active again. */
export async function reopenSession(companyId: string, sessionId: string): Promise<void> {
  const set = { status: 'active', ended_at: null, outcome: null, updated_at: nowIso() };
  const reopening = update(
    'sales_sessions',
    { id: sessionId, company_id: companyId },
    { set, was: { status: 'completed' } },
  );
  await commit({ on: ['sales_sessions', sessionId], typed: 'reopen' }, [reopening]);
}

/** Links the sessions of a walk-in to a customer: the one on the screen, and the one that a colleague has continued it in. */
export async function linkCustomer(
  sessionIds: readonly [string, ...string[]],
  customerId: string,
): Promise<void> {
  const links = sessionIds.map((id) =>
    callForSuccess('link_session_to_customer', { p_session_id: id, p_customer_id: customerId }),
  );
  await commit({ on: ['sales_sessions', sessionIds[0]], typed: { link: customerId, sessionIds } }, links);
}

/** The session to hand over, as the user sees it on the screen. */
export type HandedOn = Pick<SalesSessionRecord, 'id' | 'notes' | 'customer_id' | 'assigned_by'>;

/**
 * Transfers an active session, with its customer and cart, to another salesman: it ends, and a new one is opened for him. Answers the new
 * session's id.
 */
export async function transferSession(
  companyId: string,
  { id, notes, customer_id, assigned_by }: HandedOn,
  successor: Pick<TransferCandidate, 'id' | 'user_id'>,
): Promise<string | undefined> {
  const session = { id, company_id: companyId };
  const active = { status: 'active', notes, customer_id };
  const handedOn = {
    status: 'transferred',
    ended_at: nowIso(),
    notes: [notes, 'Transferred to another salesman'].filter(Boolean).join('\n'),
  };
  const opened = callForSuccess('create_sales_session', {
    p_company_id: companyId,
    p_salesman_id: successor.user_id,
    p_customer_id: customer_id,
  });
  const successorId = answerOf(opened, 'session_id');
  const [, { session_id }] = await commit<[unknown, SessionStartResult]>(
    { on: ['sales_sessions', id], typed: { transfer: successor.user_id } },
    [
      // Comes first, since the backend may go on with an open session of the customer instead of opening a new one.
      update('sales_sessions', session, { set: handedOn, was: active }),
      opened,
      // The boards name a session's salesman by his worker, which not every backend fills in.
      updateAll(
        'sales_sessions',
        { id: successorId, salesman_worker_id: null },
        { salesman_worker_id: successor.id },
      ),
      // Whoever assigned the visit finds it by this in the own list.
      updateAll('sales_sessions', { id: successorId, assigned_by: null }, { assigned_by }),
      updateAll(
        'sales_bucket',
        { session_id: id, status: 'active' },
        { session_id: successorId, user_id: successor.user_id },
      ),
    ],
  ).catch(async (error) => {
    const now = error instanceof ChangedMeanwhile && (error.row as SalesSessionRecord | null);
    if (now && now.status !== 'active')
      throw new Error(`This session was not changed: it was already ${now.status}.`);
    const refusal = error instanceof PartlyRecorded && error.reason;
    if (!(refusal instanceof Refused && refusal.write === opened)) throw error;
    // Without `backend/additions.sql` the session has ended by now, though nobody takes it over: it goes on.
    const goesOn = update('sales_sessions', session, { set: { ...active, ended_at: null } });
    await commit({ on: ['sales_sessions', id], typed: 'goes on' }, [goesOn]);
    throw refusal;
  });
  return session_id;
}
