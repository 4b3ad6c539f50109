import { insertCrmRow, type NewRow } from '../insertCrmRow';
import type { ActivityRecord, VisitRecord } from '../records';

export const createActivity = (
  companyId: string,
  activity: NewRow<ActivityRecord, 'activity_type' | 'subject' | 'status'>,
) =>
  insertCrmRow<ActivityRecord>('crm_activities', companyId, activity, {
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
  });

export const createVisit = (
  companyId: string,
  visit: NewRow<VisitRecord, 'visit_type' | 'purpose' | 'scheduled_date' | 'status'>,
) =>
  insertCrmRow<VisitRecord>('crm_visits', companyId, visit, {
    subject: ['visit_type', 'purpose', 'lead_id', 'customer_id', 'scheduled_date'],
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
  });
