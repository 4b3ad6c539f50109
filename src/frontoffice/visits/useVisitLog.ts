import { useState } from 'react';
import { deviceToday } from '@/app/company/tenantClock';
import { useRead } from '@/ui/read/useRead';
import { loadVisits } from './visitLog';

/** The visits of a day, read while their tab is shown. */
export function useVisitLog(companyId: string, shown: boolean) {
  // Null means all days. Undefined means today, also after midnight: the front desk keeps this screen open overnight.
  const [picked, setPicked] = useState<string | null>();
  const day = picked === undefined ? deviceToday() : picked;
  const visits = useRead({
    question: ['visits', companyId, day],
    read: () => loadVisits(companyId, day),
    enabled: shown,
    onAppReturn: true,
    logAs: 'Error loading visits:',
  });
  return { visits, day, pick: (next: string | null) => setPicked(next === deviceToday() ? undefined : next) };
}

export type VisitLog = ReturnType<typeof useVisitLog>;
