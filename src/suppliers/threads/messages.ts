import { usersOf } from '@/app/access/people';
import { supabase } from '@/app/backend/client';
import { derivedId, newId } from '@/app/backend/ids';
import { readAll } from '@/app/backend/readAll';
import { insertFromForm } from '@/app/backend/writing/insertFromForm';
import { insertAllOnce } from '@/app/backend/writing/insertOnce';
import { getAuthContext } from '../relations/relationRows';

interface Attachment {
  file_name: string;
  file_url: string;
  file_size?: number | null;
  mime_type?: string | null;
}

export interface SupplierMessageRecord {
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
      .match({ thread_id: threadId, company_id: getAuthContext().companyId })
      .order('created_at'),
  );

/** Sent again under its `id`, a message that broke off gets the attachments that it lacks. */
export async function sendMessage(
  { thread_id, content, visibility, attachments = [] }: MessageInput,
  id = newId(),
) {
  const { userId, companyId } = getAuthContext();
  const { data: sender } = await usersOf(companyId, 'full_name')
    .eq('id', userId)
    .maybeSingle<{ full_name: string | null }>()
    .throwOnError();
  const row = {
    id,
    company_id: companyId,
    thread_id,
    content,
    sender_type: 'internal_user',
    sender_id: userId,
    sender_name: sender?.full_name || 'Unknown User',
    visibility: visibility || 'external',
    is_read: true,
  };
  const message = await insertFromForm<SupplierMessageRecord>('supplier_messages', row, {
    subject: ['thread_id', 'content'],
  });
  const files = attachments.map((file, index) => ({
    ...file,
    id: derivedId(id, `attachment ${index}`),
    message_id: id,
  }));
  if (files.length) await insertAllOnce('supplier_message_attachments', files);
  return message;
}
