import { type PeriodParams, route } from '@/app/navigation/route';

export interface LeadParams {
  leadId: string;
  leadName?: string;
}

export interface SummaryStoryParams {
  startKey: string;
  from: string;
  to: string;
  prevFrom?: string;
  prevTo?: string;
  periodLabel?: string;
  compareLabel?: string;
}

export const crmRoutes = {
  Leads: route<PeriodParams>(),
  LeadForm: route({ opens: 'modal' }),
  LogActivity: route<LeadParams>({ opens: 'modal' }),
  ScheduleVisit: route<LeadParams>({ opens: 'modal' }),
  Followups: route(),
  Broadcast: route({ opens: 'modal' }),
  LeadDetail: route<{ leadId: string }>(),
  Reviews: route(),
  CrmSummaryStory: route<SummaryStoryParams>(),
};
