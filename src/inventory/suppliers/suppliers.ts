import { getCurrentUserId, supabase } from '@/app/backend/client';
import { emptyAsNull, pickDefined } from '@/app/backend/columns';
import { commit } from '@/app/backend/commit/commit';
import { commitEdits } from '@/app/backend/commit/commitEdits';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import type { Refused } from '@/app/backend/commit/errors';
import { insert, updateAll } from '@/app/backend/commit/writes';
import { isDuplicate, messageOf } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { ownRow, requireCompanyId } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { DEFAULT_CURRENCY } from '@/app/company/tenantCurrency';
import { suppliersOf } from './supplierLookups';
import type { SupplierInput, SupplierName, SupplierRecord, SupplierWithGroup } from './supplierRecords';

/** The optional columns that every form for a new supplier may fill. */
export const PARTICULARS = [
  'code',
  'supplier_group_id',
  'contact_person',
  'email',
  'phone',
  'alternate_phone',
  'address',
  'city',
  'state',
  'postal_code',
  'tax_id',
  'rating',
  'notes',
] as const;
const DETAILS = [...PARTICULARS, 'country', 'latitude', 'longitude', 'formatted_address'] as const;
const TERMS = ['name', 'supplier_type', 'payment_terms_days', 'lead_time_days', 'currency'] as const;
const WITH_GROUP = '*, supplier_groups(name)';

const geocoded = ({ latitude, longitude }: Partial<SupplierInput>) =>
  latitude && longitude ? { geocoded_at: nowIso() } : {};

const withGroupName = (row: Omit<SupplierWithGroup, 'supplier_group_name'>): SupplierWithGroup => ({
  ...row,
  supplier_group_name: row.supplier_groups?.name ?? null,
});

/** A new supplier of the signed-in company, with these columns. */
export async function insertSupplier(id: string, columns: Partial<SupplierRecord>, stamps = {}) {
  const entered = { ...columns, id, company_id: requireCompanyId() };
  const { row } = await commitRecord<SupplierRecord>({ table: 'suppliers', entered, subject: ['name'] }, [
    insert('suppliers', { ...entered, ...stamps, created_by: getCurrentUserId() }),
  ]);
  return row;
}

/** The form keeps the `id` until the supplier is saved, so that pressing again after a lost answer makes no second one. */
export async function createSupplier(input: SupplierInput, id = newId()): Promise<SupplierName> {
  const columns = {
    name: input.name,
    ...emptyAsNull(input, DETAILS),
    supplier_type: input.supplier_type || 'external_vendor',
    country: input.country || 'UAE',
    currency: input.currency || DEFAULT_CURRENCY,
    payment_terms_days: input.payment_terms_days ?? 30,
    lead_time_days: input.lead_time_days ?? 7,
    status: 'active',
    is_deleted: false,
  };
  const { name } = await insertSupplier(id, columns, geocoded(input));
  return { id, name };
}

/** Whether a save failed because another supplier of the company has the same code. The refusal names the column. */
export const isCodeTaken = (error: unknown) =>
  isDuplicate(error) && `${messageOf(error)} ${(error as Refused).details}`.includes('code');

const listed = (columns: string) => suppliersOf(requireCompanyId(), columns).order('name');

/** All suppliers with their groups' names, of every status, without deleted ones. */
export const fetchSuppliers = async (): Promise<SupplierWithGroup[]> =>
  (await readAll<SupplierWithGroup>(() => listed(WITH_GROUP))).map(withGroupName);

/** The active suppliers, for the product editor's picker. */
export const fetchSuppliersForProducts = () =>
  readAll<SupplierName>(() => listed('id, name').eq('status', 'active'));

/** The active suppliers for made-to-order items, without those that the office has switched off by `is_active`. */
export const fetchSuppliersForShowroom = () =>
  readAll<SupplierName>(() => listed('id, name').eq('status', 'active').eq('is_active', true));

/** Also finds a deleted supplier, since products and orders still name it. */
export async function fetchSupplier(id: string): Promise<SupplierWithGroup | null> {
  const { data } = await supabase
    .from('suppliers')
    .select(WITH_GROUP)
    .match({ id, company_id: requireCompanyId() })
    .maybeSingle<SupplierWithGroup>()
    .throwOnError();
  return data && withGroupName(data);
}

/** Throws when the company has no such supplier. */
export async function readSupplier(id: string): Promise<SupplierRecord> {
  const { data } = await supabase
    .from('suppliers')
    .select()
    .match(ownRow(id))
    .single<SupplierRecord>()
    .throwOnError();
  return data;
}

/** Writes these columns of a supplier. Throws when the company has no such supplier, or it was deleted. */
export async function writeSupplier(id: string, columns: object, stamps = {}, known?: SupplierRecord) {
  const match = { id, company_id: requireCompanyId() };
  return commitEdits<SupplierRecord>({
    table: 'suppliers',
    match: { ...match, is_deleted: false },
    edits: { ...columns, ...match },
    stamps: { ...stamps, updated_by: getCurrentUserId() },
    known,
  });
}

/** Changes the given columns and leaves the others alone. An empty text clears its column. */
export const updateSupplier = (id: string, changes: Partial<SupplierInput>, known?: SupplierRecord) =>
  writeSupplier(
    id,
    { ...pickDefined(changes, TERMS), ...emptyAsNull(pickDefined(changes, DETAILS)) },
    geocoded(changes),
    known,
  );

/** Marks the supplier as deleted. Its products keep naming it. */
export async function deleteSupplier(id: string): Promise<void> {
  const stamps = { updated_at: nowIso(), updated_by: getCurrentUserId() };
  await commit({ on: ['suppliers', id], typed: 'delete' }, [
    updateAll('suppliers', { id, company_id: requireCompanyId() }, { is_deleted: true, ...stamps }),
  ]);
}

export const updateSupplierStatus = (id: string, status: string, known?: SupplierRecord) =>
  writeSupplier(id, { status }, {}, known);
