import { getCurrentUserId, supabase } from '@/app/backend/client';
import { pickDefined } from '@/app/backend/columns';
import { commit } from '@/app/backend/commit/commit';
import { commitEdits } from '@/app/backend/commit/commitEdits';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { insert, remove } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { ownRow, requireCompany } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import type {
  SupplierGroupRecord,
  SupplierRecord,
  SupplierType,
} from '@/inventory/suppliers/supplierRecords';
import {
  deleteSupplier as deleteOwnSupplier,
  fetchSuppliers,
  insertSupplier,
  PARTICULARS,
  readSupplier,
  writeSupplier,
} from '@/inventory/suppliers/suppliers';

/** By name, of every status, without the deleted ones. */
export async function getSuppliers(): Promise<SupplierRecord[]> {
  requireCompany();
  return fetchSuppliers();
}

/** No screen uses it yet. */
export const getSupplier = (id: string) => readSupplier(id);

const getSuppliersByType = async (type: SupplierType) =>
  (await getSuppliers()).filter(({ supplier_type, status }) => supplier_type === type && status === 'active');
/** No screen uses it yet. */
export const getInternalManufacturers = () => getSuppliersByType('internal_manufacturing');
/** No screen uses it yet. */
export const getExternalVendors = () => getSuppliersByType('external_vendor');

/** No screen uses it yet. */
export async function createSupplier(fields: Partial<SupplierRecord> & { name: string }) {
  requireCompany();
  return insertSupplier(fields.id ?? newId(), {
    ...pickDefined(fields, ['name', ...PARTICULARS]),
    supplier_type: fields.supplier_type || 'external_vendor',
    country: fields.country || 'UAE',
    payment_terms_days: fields.payment_terms_days || 30,
    lead_time_days: fields.lead_time_days || 7,
    status: fields.status || 'active',
  });
}

/** No screen uses it yet. */
export async function updateSupplier(id: string, changes: Partial<SupplierRecord>) {
  requireCompany();
  return writeSupplier(id, changes);
}

/** No screen uses it yet. */
export async function deleteSupplier(id: string): Promise<void> {
  requireCompany();
  await deleteOwnSupplier(id);
}

const GROUPS = 'supplier_groups';

/** No screen uses it yet. */
export const getSupplierGroups = () =>
  readAll<SupplierGroupRecord>(() =>
    supabase.from(GROUPS).select().eq('company_id', requireCompany()).order('name'),
  );

/** No screen uses it yet. */
export async function createSupplierGroup(fields: Partial<SupplierGroupRecord> & { name: string }) {
  const entered = {
    ...pickDefined(fields, ['name', 'code', 'description']),
    ...ownRow(fields.id ?? newId()),
    operating_company_id: fields.operating_company_id || null,
    is_active: fields.is_active ?? true,
  };
  const row = { ...entered, created_by: getCurrentUserId() };
  const group = { table: GROUPS, entered, subject: ['name'] };
  return (await commitRecord<SupplierGroupRecord>(group, [insert(GROUPS, row)])).row;
}

/** No screen uses it yet. A change can't hand the group to another company. */
export const updateSupplierGroup = (id: string, changes: Partial<SupplierGroupRecord>) =>
  commitEdits<SupplierGroupRecord>({
    table: GROUPS,
    match: ownRow(id),
    edits: { ...changes, ...ownRow(id) },
  });

/** No screen uses it yet. */
export async function deleteSupplierGroup(id: string): Promise<void> {
  await commit({ on: [GROUPS, id], typed: 'delete' }, [remove(GROUPS, ownRow(id))]);
}
