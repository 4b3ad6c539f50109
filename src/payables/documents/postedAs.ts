import { nowIso } from '@/app/backend/nowIso';

/** The statuses of a document that has been read and waits for its record. */
export const READY = ['validated', 'extracted'];

/** The columns that tie a scanned document to the record made of it. */
export const postedAs = (posted_to_table: 'vendor_bills' | 'goods_receipts', posted_record_id: string) => ({
  status: 'posted',
  posted_to_table,
  posted_record_id,
  posted_at: nowIso(),
});

/** The columns of a document whose record was cancelled: it can be corrected and posted again. */
export const notPosted = {
  status: 'validated',
  posted_to_table: null,
  posted_record_id: null,
  posted_at: null,
};
