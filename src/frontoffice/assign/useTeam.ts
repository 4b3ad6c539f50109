import { useState } from 'react';
import { useRead } from '@/ui/read/useRead';
import { defaultDepartment, loadDepartments } from './departments';
import { loadSalesmen } from './team';

/** The company's departments, the one that the board shows, and its members. */
export function useTeam(companyId: string) {
  const departments = useRead({
    question: ['departments', companyId],
    read: () => loadDepartments(companyId),
    fresh: true,
    logAs: 'Error loading departments:',
  });
  const opening = departments.status === 'loading' && !departments.failed;

  // Null means all departments. Undefined means that nobody has chosen yet, so the default one is shown.
  const [chosen, choose] = useState<string | null>();
  const departmentId =
    chosen === undefined ? (defaultDepartment(departments.data ?? [])?.id ?? null) : chosen;
  const members = useRead({
    question: ['sessions', 'team', companyId, departmentId],
    read: () => loadSalesmen(companyId, departmentId),
    enabled: !opening,
    onAppReturn: true,
    logAs: 'Error loading salesmen:',
  });
  const [search, setSearch] = useState('');

  return { departments, opening, departmentId, choose, members, search, setSearch };
}

export type Team = ReturnType<typeof useTeam>;
