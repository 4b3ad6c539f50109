import { supabase } from '@/app/backend/client';
import { readAll } from '@/app/backend/readAll';

/** A row of `wos_departments`, as far as the front desk reads it. */
interface DepartmentRecord {
  id: string;
  name: string;
  parent_id: string | null;
}

export async function loadDepartments(companyId: string): Promise<DepartmentRecord[]> {
  const byName = await readAll<DepartmentRecord>(() =>
    supabase
      .from('wos_departments')
      .select('id, name, parent_id')
      .match({ company_id: companyId, is_active: true })
      .order('name'),
  );
  return inTwoLevels(byName);
}

/** Each top-level department with its children; what lies deeper, or has lost its parent, comes last. */
export function inTwoLevels(departments: DepartmentRecord[]): DepartmentRecord[] {
  const placed = departments
    .filter(({ parent_id }) => !parent_id)
    .flatMap((top) => [top, ...departments.filter(({ parent_id }) => parent_id === top.id)]);
  return [...new Set([...placed, ...departments])];
}

/** The department that the board opens on. */
export const defaultDepartment = (departments: readonly DepartmentRecord[]) =>
  departments.find(({ name, parent_id }) => !parent_id && name.toLowerCase() === 'sales') ?? departments[0];
