import { supabase } from '../backend/client';
import { fallBackOn, isOutcomeUnknown } from '../backend/failures';

export interface OutgoingNotice {
  company_id: string;
  source_user_id?: string;
  type: string;
  title: string;
  message: string;
  entity_type: string;
  entity_id?: string;
  priority: number;
  action_required: boolean;
  action_type?: string;
  metadata: object;
}

/**
 * Puts a notice into each user's inbox, once however often it is sent: `idFor` derives a user's copy from what the notice is
 * about. Who has it already keeps it as it is, read or not, and stands in the way of nobody who hasn't.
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
