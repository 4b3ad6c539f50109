import { supabase } from '@/app/backend/client';
import { nowIso } from '@/app/backend/nowIso';

/** The statuses of a document that has been read and waits for its record. */
export const READY = ['validated', 'extracted'];

interface PostedTo {
  table: 'vendor_bills' | 'goods_receipts';
  id: string;
}

/**
 * Ties a scanned document to the record made of it, and answers whether it did. One that is posted keeps its record: by that
 * link a bill is known to be whole. With `onlyIn` it must also be in one of these statuses.
 */
export async function linkDocument(
  companyId: string,
  documentId: string | null,
  { table, id }: PostedTo,
  onlyIn?: string[],
): Promise<boolean> {
  const posting = supabase
    .from('document_uploads')
    .update({ status: 'posted', posted_to_table: table, posted_record_id: id, posted_at: nowIso() })
    .match({ id: documentId, company_id: companyId })
    .neq('status', 'posted');
  const { data } = await (onlyIn ? posting.in('status', onlyIn) : posting).select('id').throwOnError();
  return data.length > 0;
}
