import { commit, pressKey } from '@/app/backend/commit/commit';
import { ChangedMeanwhile } from '@/app/backend/commit/ends';
import { answerOf, call, update, updateAll } from '@/app/backend/commit/writes';
import { nowIso } from '@/app/backend/nowIso';
import type { SalesSessionRecord, SessionStartResult } from '@/sales/sessions/sessionRecords';

/** Makes a completed session active again. */
export async function reopenSession(companyId: string, sessionId: string): Promise<void> {
  const set = { status: 'active', ended_at: null, outcome: null, updated_at: nowIso() };
  const reopening = update(
    'sales_sessions',
    { id: sessionId, company_id: companyId },
    { set, was: { status: 'completed' } },
  );
  await commit(await pressKey(`reopen session ${sessionId}`), [reopening]).catch(unless('completed'));
}

/** Gives a walk-in its customer: the session, and the one in which a colleague has gone on with it. */
export async function linkCustomer(sessionIds: readonly string[], customerId: string): Promise<void> {
  const links = sessionIds.map((id) =>
    call('link_session_to_customer', { p_session_id: id, p_customer_id: customerId }),
  );
  await commit(await pressKey(`link session ${sessionIds}`, customerId), links);
}

/** The session as its reader has it on the screen. */
export type HandedOn = Pick<SalesSessionRecord, 'id' | 'notes' | 'customer_id'>;

/** Hands an active session with its customer and cart to another salesman. Answers the id of the session in which they go on. */
export async function transferSession(
  companyId: string,
  { id, notes, customer_id }: HandedOn,
  successor: { user_id: string },
): Promise<string | undefined> {
  const handedOn = {
    status: 'transferred',
    ended_at: nowIso(),
    notes: [notes, 'Transferred to another salesman'].filter(Boolean).join('\n'),
  };
  const opened = call('create_sales_session', {
    p_company_id: companyId,
    p_salesman_id: successor.user_id,
    p_customer_id: customer_id,
  });
  const [, session] = await commit<[unknown, SessionStartResult]>(
    await pressKey(`transfer session ${id}`, successor.user_id),
    [
      update(
        'sales_sessions',
        { id, company_id: companyId },
        { set: handedOn, was: { status: 'active', notes, customer_id } },
      ),
      opened,
      updateAll(
        'sales_bucket',
        { session_id: id, status: 'active' },
        { session_id: answerOf(opened, 'session_id'), user_id: successor.user_id },
      ),
    ],
  ).catch(unless('active'));
  return session.session_id;
}

/** Tells what has become of a session that is no longer in the state which the change asks for. */
const unless = (status: string) => (error: unknown) => {
  const now = error instanceof ChangedMeanwhile && (error.row as SalesSessionRecord | null);
  throw now && now.status !== status
    ? new Error(`This session has changed meanwhile: it is ${now.status} now.`)
    : error;
};
