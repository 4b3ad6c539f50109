import type { Write } from '@/app/backend/commit/writes';
import { insertCrmRow, type NewRow } from '../insertCrmRow';
import type { ActivityRecord, VisitRecord } from '../records';

export const createActivity = (
  companyId: string,
  activity: NewRow<ActivityRecord, 'activity_type' | 'subject' | 'status'>,
) =>
  insertCrmRow<ActivityRecord>(
    {
      table: 'crm_activities',
      subject: ['activity_type', 'subject', 'lead_id', 'customer_id'],
      optional: [
        'lead_id',
        'customer_id',
        'description',
        'outcome',
        'scheduled_at',
        'completed_at',
        'duration_minutes',
      ],
    },
    companyId,
    activity,
  );

/** Records a planned visit. The writes in `alongside`, such as a reminder, are done together with it or not at all. */
export const createVisit = (
  companyId: string,
  visit: NewRow<VisitRecord, 'visit_type' | 'purpose' | 'scheduled_date' | 'status'>,
  alongside?: Write[],
) =>
  insertCrmRow<VisitRecord>(
    {
      table: 'crm_visits',
      subject: ['lead_id', 'customer_id', 'scheduled_date', 'scheduled_time'],
      optional: [
        'lead_id',
        'customer_id',
        'location',
        'scheduled_time',
        'notes',
        'outcome',
        'photos',
        'assigned_to',
      ],
    },
    companyId,
    visit,
    { alongside },
  );
