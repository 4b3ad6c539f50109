/** Rows of the CRM tables. Money is a plain number, a date "YYYY-MM-DD", an instant ISO-8601 text. */

export type LeadStatus =
  'new' | 'contacted' | 'qualified' | 'proposal' | 'negotiation' | 'converted' | 'lost';
export type CrmPriority = 'high' | 'medium' | 'low';

/** A row of `crm_leads`: an inquiry that may become a customer. */
export interface LeadRecord {
  id: string;
  company_id: string;
  name: string;
  phone: string | null;
  alternate_phone: string | null;
  whatsapp_number: string | null;
  email: string | null;
  company_name: string | null;
  address: string | null;
  city: string | null;
  state: string | null;
  postal_code: string | null;
  country: string | null;
  source: string | null;
  status: LeadStatus;
  priority: CrmPriority;
  estimated_value: number | null;
  project_type: string | null;
  requirement_details: string | null;
  notes: string | null;
  assigned_to: string | null;
  /** Why the lead was lost. */
  rejection_reason: string | null;
  lead_score: number | null;
  site_visit_required: boolean;
  site_visit_done: boolean;
  quoted_value: number | null;
  quoted_at: string | null;
  converted_value: number | null;
  converted_at: string | null;
  is_deleted: boolean;
  created_by: string | null;
  updated_by: string | null;
  created_at: string;
  updated_at: string;
}

export type ActivityType = 'call' | 'meeting' | 'visit' | 'email' | 'note';

/** A row of `crm_activities`: something that has happened with a lead or a customer. */
export interface ActivityRecord {
  id: string;
  company_id: string;
  lead_id: string | null;
  customer_id: string | null;
  activity_type: ActivityType;
  subject: string;
  description: string | null;
  status: string;
  outcome: string | null;
  scheduled_at: string | null;
  completed_at: string | null;
  duration_minutes: number | null;
  created_by: string | null;
  created_at: string;
}

export type VisitType = 'initial' | 'followup' | 'demo' | 'inspection' | 'support';

/** A row of `crm_visits`: a planned visit to a lead or a customer. */
export interface VisitRecord {
  id: string;
  company_id: string;
  lead_id: string | null;
  customer_id: string | null;
  visit_type: VisitType;
  purpose: string;
  location: string | null;
  scheduled_date: string;
  /** A time of day, "14:30:00". */
  scheduled_time: string | null;
  status: string;
  notes: string | null;
  outcome: string | null;
  photos: string[] | null;
  assigned_to: string | null;
  created_by: string | null;
}

export type FollowupStatus = 'pending' | 'completed';

/** A row of `crm_followups`: a reminder to get back to a lead or a customer. */
export interface FollowupRecord {
  id: string;
  company_id: string;
  lead_id: string | null;
  customer_id: string | null;
  subject: string;
  description: string | null;
  scheduled_date: string;
  /** A time of day, "14:30:00". */
  scheduled_time: string | null;
  priority: CrmPriority;
  status: FollowupStatus;
  reminder_sent: boolean;
  completed_at: string | null;
  notes: string | null;
  created_by: string | null;
  created_at: string;
  updated_at: string;
}

/** A row of `customer_interactions`: a contact with a customer, also a review or the request for one. */
export interface CustomerInteractionRecord {
  id: string;
  company_id: string;
  customer_id: string;
  interaction_type: string;
  interaction_date: string;
  subject: string | null;
  outcome: string | null;
  follow_up_required: boolean;
  follow_up_date: string | null;
  review_requested: boolean;
  review_requested_at: string | null;
  review_requested_by: string | null;
  review_given: boolean | null;
  /** From 1 to 5 stars. */
  review_rating: number | null;
  review_text: string | null;
  review_given_at: string | null;
  created_by: string | null;
  created_at: string;
}
