/** No screen uses this file yet. */

import { usersOf } from '@/app/access/people';
import { supabase } from '@/app/backend/client';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { insert } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { getUserAndCompany } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';

/**
 * What the caller gives for one file. The message's id is not part of it; `sendMessage` adds that
 * as `message_id`.
 */
interface Attachment {
  file_name: string;
  file_url: string;
  file_size?: number | null;
  mime_type?: string | null;
}

interface SupplierMessageRecord {
  id: string;
  company_id: string;
  thread_id: string;
  sender_type: string;
  sender_id: string | null;
  sender_name: string | null;
  content: string;
  visibility: string;
  is_read: boolean;
  read_at: string | null;
  created_at: string;
}

/**
 * Without a visibility, or with an empty one, the message is stored as 'external'.
 */
interface MessageInput {
  thread_id: string;
  content: string;
  visibility?: string;
  attachments?: Attachment[];
}

/** The oldest first. */
export const fetchThreadMessages = (threadId: string) =>
  readAll<SupplierMessageRecord & { attachments: Attachment[] }>(() =>
    supabase
      .from('supplier_messages')
      .select('*, attachments:supplier_message_attachments(*)')
      .match({ thread_id: threadId, company_id: getUserAndCompany().companyId })
      .order('created_at'),
  );

/** Sends a message with its attachments. A second try with the same `id` sends nothing twice. */
export async function sendMessage(
  { thread_id, content, visibility, attachments = [] }: MessageInput,
  id = newId(),
) {
  const { userId, companyId } = getUserAndCompany();
  // The same values go to `commitRecord` and into the inserted row, so what is compared and what
  // is stored cannot drift apart.
  const entered = { id, thread_id, content };
  const { row } = await commitRecord<SupplierMessageRecord>(
    { table: 'supplier_messages', entered, subject: ['thread_id', 'content'] },
    async () => {
      // The name is copied into the message row. A failed lookup rejects the send through
      // `throwOnError`; only a missing user or an empty name becomes 'Unknown User'.
      const { data: sender } = await usersOf(companyId, 'full_name')
        .eq('id', userId)
        .maybeSingle<{ full_name: string | null }>()
        .throwOnError();
      // The message and its attachments go out as one list of writes: two files make three
      // inserts, both files pointing to the message by `id`. The sender's own message is stored as
      // read, so it does not add to the unread ones.
      return [
        insert('supplier_messages', {
          ...entered,
          company_id: companyId,
          sender_type: 'internal_user',
          sender_id: userId,
          sender_name: sender?.full_name || 'Unknown User',
          visibility: visibility || 'external',
          is_read: true,
        }),
        ...attachments.map((file) => insert('supplier_message_attachments', { ...file, message_id: id })),
      ];
    },
  );
  return row;
}
