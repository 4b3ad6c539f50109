/*
 * Moves an operating company's balance under a change id, so that a request whose outcome is
 * unknown can be repeated. The backend procedure that takes the id is tried first; where it is
 * missing, a kept note of the balance before the move takes its place.
 */
import { supabase } from '@/app/backend/client';
import { isMissingProcedure, isOutcomeUnknown } from '@/app/backend/failures';
import { ChangeInDoubt, dropNote, keepNote, readNote } from '@/app/backend/once/notedChanges';
import { changeTime } from '@/app/backend/writing/changeTime';
import { withoutTraces } from '@/ui/amounts/sums';
import type { Move } from '../chart/chartMoves';

interface BalanceMove {
  p_coa_id: string;
  p_operating_company_id: string;
  p_amount: number;
  p_action: Move;
}

/** Moves an operating company's balance once under this id, and answers the balance that the move left. */
export async function moveEntityBalance(id: string, move: BalanceMove): Promise<number> {
  const send = async () => {
    const { data, error } = await supabase.rpc('update_coa_oc_balance_once', { p_change_id: id, ...move });
    if (isMissingProcedure(error)) return moveWithNote(id, move);
    if (error) throw error;
    return Number(data);
  };
  return send().catch((error) => {
    // A definite refusal goes straight to the caller. Only an unknown outcome is sent again, once
    // and under the same id.
    if (!isOutcomeUnknown(error)) throw error;
    return send();
  });
}

/** Where the backend remembers no changes the balance tells whether it moved, unless somebody else has moved it too. */
async function moveWithNote(id: string, move: BalanceMove): Promise<number> {
  const earlier = await readNote<number>(id);
  if (earlier?.after !== undefined) return earlier.after;

  const { p_amount, p_action, ...account } = move;
  const held = Number((await supabase.rpc('get_coa_oc_balance', account).throwOnError()).data ?? 0);
  const moved = (balance: number) => withoutTraces(balance + (p_action === 'add' ? p_amount : -p_amount));
  const note = { table: 'coa_oc_balances', match: account, sentAt: changeTime(), before: held };
  let after = held;
  // Say the note has 100 and the move adds 50. A balance of 100 means that it must still be sent,
  // 150 that it has arrived, and 170 that nobody can tell.
  if (!earlier || earlier.before === held) {
    // The note must precede the move, or a lost answer would leave nothing to compare with.
    await keepNote(id, note);
    const { data, error } = await supabase.rpc('update_coa_oc_balance', move);
    if (error && !isOutcomeUnknown(error)) await dropNote(id);
    if (error) throw error;
    after = Number(data ?? moved(held));
  } else if (held !== moved(earlier.before ?? 0)) {
    throw new ChangeInDoubt();
  }
  await keepNote(id, { ...note, after });
  return after;
}
