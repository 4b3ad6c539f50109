import { supabase } from '@/app/backend/client';
import { emptyAsNull, given } from '@/app/backend/columns';
import { newId } from '@/app/backend/ids';
import { readAll } from '@/app/backend/readAll';
import { newRelation, type RelationRecord, updateOwn } from '../relations/relationRows';
import { insertFlagged, type SoleFlag, updateFlagged } from '../relations/soleFlag';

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
const DEFAULT: SoleFlag = { table, flag: 'is_default', groupBy: ['supplier_id', 'address_type'] };

export const fetchSupplierAddresses = (supplierId: string) =>
  readAll<SupplierAddressRecord>(() =>
    supabase
      .from(table)
      .select()
      .match({ supplier_id: supplierId, is_active: true })
      .order('is_default', { ascending: false })
      .order('address_type'),
  );

export const createSupplierAddress = async (input: AddressInput, id = newId()) =>
  insertFlagged<SupplierAddressRecord>(DEFAULT, {
    ...newRelation(id, input.supplier_id),
    ...emptyAsNull(input, DETAILS),
    address_type: input.address_type,
    address_line1: input.address_line1,
    country: input.country || 'UAE',
    is_default: input.is_default ?? false,
  });

export const updateSupplierAddress = (id: string, changes: Partial<AddressInput>) =>
  updateFlagged<SupplierAddressRecord>(DEFAULT, id, {
    ...emptyAsNull(given(changes, DETAILS)),
    ...given(changes, ['is_default']),
    ...(changes.address_type && { address_type: changes.address_type }),
    ...(changes.address_line1 && { address_line1: changes.address_line1 }),
  });

export async function deleteSupplierAddress(id: string): Promise<void> {
  await updateOwn(table, { id }, { is_active: false }).throwOnError();
}
