/*
 * Reads and writes the rows of supplier contacts and lists the roles a contact can have. Rows are
 * not removed: deletion clears `is_active`, and the fetch filters on that flag. Changes to a
 * contact, including making it primary, go through `updateActive`, while deletion uses
 * `updateOwn`.
 */
import { supabase } from '@/app/backend/client';
import { emptyAsNull, pickDefined } from '@/app/backend/columns';
import { newId } from '@/app/backend/ids';
import { readAll } from '@/app/backend/readAll';
import { insertRelation, type RelationRecord, updateActive, updateOwn } from '../relations/relationRows';

/**
 * The optional columns. The types of record and input are built from this list, and both creating
 * and updating take their columns from it, so a new optional column is added here.
 */
const DETAILS = ['role', 'email', 'phone', 'alternate_phone', 'whatsapp'] as const;
type Details = Record<(typeof DETAILS)[number], string | null>;

export interface SupplierContactRecord extends RelationRecord, Details {
  name: string;
  is_primary: boolean;
  is_active: boolean;
  updated_at: string;
}

interface ContactInput extends Partial<Details> {
  supplier_id: string;
  name: string;
  is_primary?: boolean;
}

/**
 * The values are what is stored and the labels what is shown. The contact form starts with
 * "general", so that value has to remain in the list for its chip to be selected.
 */
export const CONTACT_ROLES = [
  { value: 'sales_rep', label: 'Sales Rep' },
  { value: 'finance_head', label: 'Finance Head' },
  { value: 'support', label: 'Support' },
  { value: 'owner', label: 'Owner' },
  { value: 'general', label: 'General' },
];

const table = 'supplier_contacts';

/**
 * The primary contact comes first, as true sorts before false in descending order, and the others
 * follow by name.
 */
export const fetchSupplierContacts = (supplierId: string) =>
  readAll<SupplierContactRecord>(() =>
    supabase
      .from(table)
      .select()
      .match({ supplier_id: supplierId, is_active: true })
      .order('is_primary', { ascending: false })
      .order('name'),
  );

/** There is one primary contact: a new one takes the flag from the former. */
export const createSupplierContact = ({ supplier_id, ...input }: ContactInput, id = newId()) =>
  insertRelation<SupplierContactRecord>(
    table,
    { id, supplier_id, subject: ['name'] },
    {
      ...emptyAsNull(input, DETAILS),
      name: input.name,
      is_primary: input.is_primary ?? false,
      is_active: true,
    },
  );

/**
 * An empty or absent name spreads nothing, so an update cannot blank the name. `known` is the
 * record as the caller has it, and is handed on to `updateActive`.
 */
export const updateSupplierContact = (
  id: string,
  changes: Partial<ContactInput>,
  known?: SupplierContactRecord,
) =>
  updateActive<SupplierContactRecord>(
    table,
    { id },
    {
      ...pickDefined(changes, [...DETAILS, 'is_primary']),
      ...(changes.name && { name: changes.name }),
    },
    { known },
  );

/**
 * Marks the contact inactive and keeps its row.
 */
export async function deleteSupplierContact(id: string): Promise<void> {
  await updateOwn(table, id, { is_active: false });
}

/**
 * The supplier's id is part of the match, so an `id` belonging to a different supplier does not
 * fit.
 */
export const setPrimaryContact = (supplier_id: string, id: string) =>
  updateActive(table, { id, supplier_id }, { is_primary: true });
