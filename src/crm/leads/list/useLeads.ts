import { useState } from 'react';
import { useAccess } from '@/app/access/access';
import { useAuth } from '@/app/signin/useAuth';
import { usePeriodFilter } from '@/ui/list/periodFilter';
import { usePagedList, useRefreshOnReturn } from '@/ui/list/usePagedList';
import { useRead } from '@/ui/read/useRead';
import { countLeads, fetchLeads, LEADS_PAGE_SIZE, type ListedLead } from './leadList';

export function useLeads(search: string) {
  const { companyId = '', user } = useAuth();
  const access = useAccess();
  const period = usePeriodFilter();
  const [stage, setStage] = useState('all');
  const ownerId = access.dataScope('leads') === 'own' ? user?.id : undefined;
  const filters = {
    companyId,
    stage,
    search: search.trim(),
    fromIso: period.fromIso,
    toIso: period.toIso,
    ownerId,
  };
  // Until the permissions are loaded it isn't known whether the user may see all leads or only their own.
  const ready = !!companyId && access.loaded;

  const total = useRead({
    question: ['crm', 'lead-count', filters],
    read: () => countLeads(filters),
    enabled: ready,
  });
  const list = usePagedList<ListedLead>({
    question: [filters],
    enabled: ready,
    load: (page) => fetchLeads(filters, page),
    pageSize: LEADS_PAGE_SIZE,
    follows: ['crm', 'leads'],
    beside: total,
  });
  useRefreshOnReturn(list);
  return { list, total, period, stage, setStage };
}
