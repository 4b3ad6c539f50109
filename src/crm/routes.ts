/*
 * Maps the CRM's route names to their screens and the parameters they take. Each screen is
 * required inside a function, so its module loads when that function is called and not when this
 * table is imported.
 */
import { type PeriodParams, route } from '@/app/navigation/route';
import type { SummaryPeriod } from './overview/periods';

/** The lead that a form is opened for, if any. */
export type LeadParams = { leadId: string; leadName?: string } | undefined;

/**
 * A period, plus the key of the story to start at.
 */
export interface SummaryStoryParams extends SummaryPeriod {
  startKey: string;
}

/**
 * The keys are the route names, so renaming one affects whoever navigates to it. The forms and the
 * broadcast open as modals.
 */
export const crmRoutes = {
  Leads: route<PeriodParams>({ screen: () => require('./leads/list/LeadsScreen').LeadsScreen }),
  LeadForm: route({ opens: 'modal', screen: () => require('./leads/form/LeadFormScreen').LeadFormScreen }),
  LogActivity: route<LeadParams>({
    opens: 'modal',
    screen: () => require('./activities/LogActivityScreen').LogActivityScreen,
  }),
  ScheduleVisit: route<LeadParams>({
    opens: 'modal',
    screen: () => require('./activities/ScheduleVisitScreen').ScheduleVisitScreen,
  }),
  Followups: route({ screen: () => require('./followups/FollowupsScreen').FollowupsScreen }),
  Broadcast: route({ opens: 'modal', screen: () => require('./broadcast/BroadcastScreen').BroadcastScreen }),
  LeadDetail: route<{ leadId: string }>({
    screen: () => require('./leads/detail/LeadDetailScreen').LeadDetailScreen,
  }),
  Reviews: route({ screen: () => require('./reviews/ReviewsScreen').ReviewsScreen }),
  CrmSummaryStory: route<SummaryStoryParams>({
    screen: () => require('./summary/SummaryStoryScreen').SummaryStoryScreen,
  }),
};
