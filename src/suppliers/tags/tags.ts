import { supabase } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { readAll } from '@/app/backend/readAll';
import { insertFromForm } from '@/app/backend/writing/insertFromForm';
import { getAuthContext } from '../relations/relationRows';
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

export interface SupplierTagAssignmentRecord {
  id: string;
  supplier_id: string;
  tag_id: string;
  assigned_by: string | null;
}

const assignments = () => supabase.from('supplier_tag_assignments');

export const fetchSupplierTags = () =>
  readAll<SupplierTagRecord>(() =>
    supabase
      .from('supplier_tags')
      .select()
      .eq('company_id', getAuthContext().companyId)
      .order('is_system', { ascending: false })
      .order('name'),
  );

export const createSupplierTag = async (
  { name, color, description }: { name: string; color?: string; description?: string },
  id = newId(),
) =>
  insertFromForm<SupplierTagRecord>(
    'supplier_tags',
    {
      id,
      company_id: getAuthContext().companyId,
      name,
      color: color || GRAY,
      description: description || null,
      is_system: false,
    },
    { subject: ['name'] },
  );

/** The database takes a deleted tag's assignments with it. A system tag stays, and so do its assignments. */
export async function deleteSupplierTag(id: string): Promise<void> {
  await supabase
    .from('supplier_tags')
    .delete()
    .match({ id, company_id: getAuthContext().companyId, is_system: false })
    .throwOnError();
}

/** The tags that the supplier carries. */
export async function fetchSupplierTagAssignments(supplierId: string): Promise<SupplierTagRecord[]> {
  const rows = await readAll<SupplierTagAssignmentRecord & { tag: SupplierTagRecord | null }>(() =>
    assignments().select('*, tag:supplier_tags(*)').eq('supplier_id', supplierId),
  );
  return rows.flatMap(({ tag }) => tag ?? []);
}

export async function assignTagToSupplier(supplierId: string, tagId: string): Promise<void> {
  const row = { supplier_id: supplierId, tag_id: tagId, assigned_by: getAuthContext().userId };
  await assignments().upsert(row, { onConflict: 'supplier_id,tag_id' }).throwOnError();
}

export async function removeTagFromSupplier(supplierId: string, tagId: string): Promise<void> {
  await assignments().delete().match({ supplier_id: supplierId, tag_id: tagId }).throwOnError();
}

/** Creates the company's system tags, where they are missing. */
export async function seedDefaultTags(): Promise<void> {
  const { error } = await supabase.rpc('seed_supplier_tags_for_company', {
    p_company_id: getAuthContext().companyId,
  });
  if (error) console.error('Failed to seed default tags:', error);
}
