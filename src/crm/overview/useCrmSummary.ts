import { getCompanyEnabledModules } from '@/app/company/modules/companyModules';
import { useAuth } from '@/app/signin/useAuth';
import { useRead } from '@/ui/read/useRead';
import { dayOf } from '@/ui/time/dates';
import { useDeviceToday } from '@/ui/time/useDeviceToday';
import { fetchCrmOverview } from './overview';
import { type CrmPeriodOption, resolvePeriod, type SummaryPeriod } from './periods';
import { buildSummaryStories } from './summaryStories';

/** The option's window, which moves on with the day. */
export function useCrmPeriod({ key, label, compareLabel }: CrmPeriodOption): SummaryPeriod {
  const today = useDeviceToday();
  return { ...resolvePeriod(key, dayOf(today) ?? undefined), periodLabel: label, compareLabel };
}

/** The figures of a period and the stories told of them. Both tabs and the player share the two answers. */
export function useCrmSummary(period: SummaryPeriod, wanted = true) {
  const { companyId = '', currency } = useAuth();
  const overview = useRead({
    question: ['crm', 'overview', companyId, period.from, period.to],
    read: () => fetchCrmOverview(companyId, period),
    enabled: wanted && !!companyId,
    staleTime: 60_000,
    retries: 2,
    onAppReturn: true,
  });
  const modules = useRead({
    question: ['company', 'modules', companyId],
    read: () => getCompanyEnabledModules(companyId),
    enabled: wanted && !!companyId,
    staleTime: 600_000,
    retries: 2,
  });
  /** While the company's modules are not known, it has all of them. */
  const hasModule = (id: string) => modules.data?.some(({ module_id }) => module_id === id) ?? true;
  const stories = overview.data ? buildSummaryStories(overview.data, { ...period, currency }) : [];
  return { overview, hasModule, stories: stories.filter(({ module }) => !module || hasModule(module)) };
}
