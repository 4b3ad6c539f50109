/*
 * Reads and changes a company's supplier tags and their assignments to suppliers. Tags are reached
 * through the signed-in user's company, and an assignment is a row that joins a supplier to a tag.
 * Changes go through `commit` or `commitRecord` as lists of writes, so a tag and its first
 * assignment can be sent together.
 */
import { supabase } from '@/app/backend/client';
import { commit } from '@/app/backend/commit/commit';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { call, remove, upsert, type Write } from '@/app/backend/commit/writes';
import { newId } from '@/app/backend/ids';
import { getUserAndCompany } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';
import { GRAY } from './tagColors';

export interface SupplierTagRecord {
  id: string;
  company_id: string;
  name: string;
  color: string | null;
  description: string | null;
  /** Comes from the backend and is never deleted. */
  is_system: boolean;
}

interface SupplierTagAssignmentRecord {
  supplier_id: string;
  tag_id: string;
  assigned_by: string | null;
}

/**
 * Descending order puts true before false, so system tags come first and each part is sorted by
 * name.
 */
export const fetchSupplierTags = () =>
  readAll<SupplierTagRecord>(() =>
    supabase
      .from('supplier_tags')
      .select()
      .eq('company_id', getUserAndCompany().companyId)
      .order('is_system', { ascending: false })
      .order('name'),
  );

/** Creates a tag and, when a supplier is given, assigns it to them in the same commit. */
export async function createSupplierTag(
  { name, color, description }: { name: string; color?: string; description?: string },
  id = newId(),
  supplierId?: string,
) {
  // `||` also catches empty strings, so a form left blank stores grey and a null description.
  const entered = {
    id,
    company_id: getUserAndCompany().companyId,
    name,
    color: color || GRAY,
    description: description || null,
    is_system: false,
  };
  const alongside = supplierId ? [assignment(supplierId, id)] : [];
  const entry = { table: 'supplier_tags', entered, subject: ['name'], alongside };
  return (await commitRecord<SupplierTagRecord>(entry)).row;
}

/** Deletes a tag and takes it from every supplier. System tags are never deleted. */
export async function deleteSupplierTag(id: string): Promise<void> {
  // `is_system: false` is part of the match, so the id of a system tag finds no row and nothing is
  // removed.
  const own = { id, company_id: getUserAndCompany().companyId, is_system: false };
  await commit({ on: ['supplier_tags', id], typed: 'delete' }, [remove('supplier_tags', own)]);
}

/** The tags that the supplier carries. */
export async function fetchSupplierTagAssignments(supplierId: string): Promise<SupplierTagRecord[]> {
  const rows = await readAll<SupplierTagAssignmentRecord & { tag: SupplierTagRecord | null }>(
    () =>
      supabase
        .from('supplier_tag_assignments')
        .select('*, tag:supplier_tags(*)')
        .eq('supplier_id', supplierId),
    ['tag_id'],
  );
  // An assignment whose tag comes back as null is dropped, since `flatMap` turns the empty array
  // into no entry.
  return rows.flatMap(({ tag }) => tag ?? []);
}

/**
 * The supplier and tag together identify the row, so assigning a tag twice still leaves one
 * assignment.
 */
const assignment = (supplier_id: string, tag_id: string): Write =>
  upsert('supplier_tag_assignments', { supplier_id, tag_id, assigned_by: getUserAndCompany().userId }, [
    'supplier_id',
    'tag_id',
  ]);

/**
 * Like `removeTagFromSupplier`, this is entered under the tag, with the supplier in `typed`; that
 * keeps presses for two suppliers apart, and assigning apart from taking away.
 */
export async function assignTagToSupplier(supplierId: string, tagId: string): Promise<void> {
  await commit({ on: ['supplier_tags', tagId], typed: { assign: supplierId } }, [
    assignment(supplierId, tagId),
  ]);
}

export async function removeTagFromSupplier(supplier_id: string, tag_id: string): Promise<void> {
  await commit({ on: ['supplier_tags', tag_id], typed: { takeFrom: supplier_id } }, [
    remove('supplier_tag_assignments', { supplier_id, tag_id }),
  ]);
}

/** No screen uses it yet. Creates the company's system tags, where they are missing. */
export async function seedDefaultTags(): Promise<void> {
  // Stands outside the `catch`: without a user the promise rejects, whereas a failed seeding is
  // only logged and the caller goes on as if it had worked.
  const { companyId } = getUserAndCompany();
  await commit({ on: ['companies', companyId], typed: 'seed tags' }, [
    call('seed_supplier_tags_for_company', { p_company_id: companyId }),
  ]).catch((error) => console.error('Failed to seed default tags:', error));
}
