import { supabase } from '../backend/client';
import { fallBackOn, isOutcomeUnknown } from '../backend/failures';
import type { OutgoingNotice } from './noticeWrites';

/**
 * Puts a notice into each user's inbox, once however often it is sent: `idFor` derives a user's copy from what the notice is
 * about. Who has it already keeps it as it is, read or not, and stands in the way of nobody who hasn't.
 *
 * Goes with its last caller: `noticeWrites` sends it along with what it tells of.
 */
export async function sendNotice(
  notice: OutgoingNotice,
  userIds: readonly string[],
  idFor: (userId: string) => string,
): Promise<void> {
  if (!userIds.length) return;
  const copies = userIds.map((user_id) => ({ ...notice, id: idFor(user_id), user_id, status: 'unread' }));
  const send = async () =>
    supabase.from('inbox_items').upsert(copies, { ignoreDuplicates: true }).throwOnError();
  await send().catch(fallBackOn(isOutcomeUnknown, send));
}
