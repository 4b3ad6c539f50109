/*
 * Reads and writes the rows that describe suppliers' documents; the files themselves are stored
 * before a row is made. Both reads skip rows marked as deleted, and deleting sets that mark
 * instead of removing the row. Verifying is a separate update after the insert, because a new row
 * starts unverified.
 */
import { supabase } from '@/app/backend/client';
import { emptyAsNull } from '@/app/backend/columns';
import { newId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { getUserAndCompany } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { shiftIsoDate, tenantToday } from '@/app/company/tenantClock';
import type { SupplierName } from '@/inventory/suppliers/supplierRecords';
import { insertRelation, type RelationRecord, updateOwn } from '../relations/relationRows';

/**
 * Optional text columns. The list feeds both the `Details` type and the call that turns empty
 * values into null, so a column added here reaches both.
 */
const TEXTS = ['description', 'mime_type', 'issue_date', 'expiry_date'] as const;
type Details = Record<(typeof TEXTS)[number], string | null> & { file_size: number | null };
type Essentials = Record<'supplier_id' | 'document_type' | 'name' | 'file_url' | 'file_name', string>;

export interface SupplierDocumentRecord extends RelationRecord, Essentials, Details {
  is_verified: boolean;
  verified_by: string | null;
  verified_at: string | null;
  is_deleted: boolean;
}

const table = 'supplier_documents';

/**
 * Grouped by document type, with the newest first inside each group.
 */
export const fetchSupplierDocuments = (supplierId: string) =>
  readAll<SupplierDocumentRecord>(() =>
    supabase
      .from(table)
      .select()
      .match({ supplier_id: supplierId, is_deleted: false })
      .order('document_type')
      .order('created_at', { ascending: false }),
  );

/** No screen uses it yet. The documents that have expired or will within `days`, the earliest first. */
export const fetchExpiringDocuments = (days = 30) =>
  readAll<SupplierDocumentRecord & { supplier: SupplierName }>(() =>
    supabase
      .from(table)
      .select('*, supplier:suppliers(id, name)')
      .match({ company_id: getUserAndCompany().companyId, is_deleted: false })
      .lte('expiry_date', shiftIsoDate(tenantToday(), days))
      .order('expiry_date'),
  );

/** Records a file that is stored already; `fileDocument` does both. */
export async function uploadSupplierDocument(input: Essentials & Partial<Details>, id = newId()) {
  const { supplier_id, document_type, name, file_url, file_name } = input;
  // An empty expiry date is stored as null. The `lte` filter of `fetchExpiringDocuments` never
  // matches null, so a document without a date is not listed as expiring.
  const details = emptyAsNull(input, [...TEXTS, 'file_size']);
  // The two flags come after the spread details, so they win over a key of the same name there.
  return insertRelation<SupplierDocumentRecord>(
    table,
    { id, supplier_id, subject: ['file_url'] },
    { ...details, document_type, name, file_url, file_name, is_verified: false, is_deleted: false },
  );
}

/**
 * Sets the flag that both reads filter on; nothing here touches the stored file.
 */
export async function deleteSupplierDocument(id: string): Promise<void> {
  await updateOwn(table, id, { is_deleted: true });
}

export async function verifySupplierDocument(id: string): Promise<void> {
  // The verifier is the signed-in user, not someone the caller names.
  const stamps = { verified_by: getUserAndCompany().userId, verified_at: nowIso() };
  await updateOwn(table, id, { is_verified: true }, stamps);
}
