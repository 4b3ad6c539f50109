/*
 * Reads and writes the rows of supplier addresses. Reading returns only active rows, and deleting
 * merely clears `is_active`, so a deleted address leaves the list while its row stays. Creating
 * and updating pass through the shared relation helpers, after the optional columns have been
 * prepared here.
 */
import { supabase } from '@/app/backend/client';
import { emptyAsNull, pickDefined } from '@/app/backend/columns';
import { newId } from '@/app/backend/ids';
import { readAll } from '@/app/backend/readAll';
import { insertRelation, type RelationRecord, updateActive, updateOwn } from '../relations/relationRows';

/**
 * The text columns that may be null. `Details` is derived from this list, so a column added here
 * also joins the record and input types and the columns that are written.
 */
const TEXTS = ['label', 'address_line2', 'city', 'state', 'postal_code', 'country'] as const;
const DETAILS = [...TEXTS, 'latitude', 'longitude'] as const;
type Details = Record<(typeof TEXTS)[number], string | null> &
  Record<'latitude' | 'longitude', number | null>;

export interface SupplierAddressRecord extends RelationRecord, Details {
  address_type: string;
  address_line1: string;
  is_default: boolean;
  is_active: boolean;
  updated_at: string;
}

interface AddressInput extends Partial<Details> {
  supplier_id: string;
  address_type: string;
  address_line1: string;
  is_default?: boolean;
}

const table = 'supplier_addresses';

/**
 * The default addresses come first, since true sorts before false in descending order, and within
 * each group the rows follow the type.
 */
export const fetchSupplierAddresses = (supplierId: string) =>
  readAll<SupplierAddressRecord>(() =>
    supabase
      .from(table)
      .select()
      .match({ supplier_id: supplierId, is_active: true })
      .order('is_default', { ascending: false })
      .order('address_type'),
  );

/** There is one default address of each type: a new one takes the flag from the former. */
export const createSupplierAddress = ({ supplier_id, ...input }: AddressInput, id = newId()) =>
  insertRelation<SupplierAddressRecord>(
    table,
    { id, supplier_id, subject: ['address_line1'] },
    {
      ...emptyAsNull(input, DETAILS),
      address_type: input.address_type,
      address_line1: input.address_line1,
      country: input.country || 'UAE',
      is_default: input.is_default ?? false,
      is_active: true,
    },
  );

/**
 * Only what `changes` carries is written. The country appears in both spreads and the later one
 * wins, which keeps an empty country from being sent as null. An empty type or first line spreads
 * nothing, so those two columns cannot be blanked by an update.
 */
export const updateSupplierAddress = (
  id: string,
  changes: Partial<AddressInput>,
  known?: SupplierAddressRecord,
) =>
  updateActive<SupplierAddressRecord>(
    table,
    { id },
    {
      ...emptyAsNull(pickDefined(changes, DETAILS)),
      // Some backends take no null for the country.
      ...pickDefined(changes, ['country', 'is_default']),
      ...(changes.address_type && { address_type: changes.address_type }),
      ...(changes.address_line1 && { address_line1: changes.address_line1 }),
    },
    { known },
  );

/**
 * The row is kept and only marked inactive, which is enough for `fetchSupplierAddresses` to pass
 * it over.
 */
export async function deleteSupplierAddress(id: string): Promise<void> {
  await updateOwn(table, id, { is_active: false });
}
