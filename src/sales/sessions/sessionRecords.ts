/** A row of `sales_sessions`: one showroom visit. It is active while its status says so. */
export interface SalesSessionRecord {
  id: string;
  company_id: string;
  session_number: string;
  /** Null for a walk-in. */
  customer_id: string | null;
  salesman_id: string;
  salesman_worker_id: string | null;
  /** Who started the session for another salesperson. */
  assigned_by: string | null;
  opportunity_id: string | null;
  location_type: string;
  status: string;
  outcome: string | null;
  started_at: string;
  ended_at: string | null;
  products_scanned: number;
  products_added_to_bucket: number;
  total_enquiry_value: number;
  is_revisit: boolean;
  visit_number: number;
  days_since_last_visit: number | null;
  notes: string | null;
  updated_at: string;
}

export interface SessionStartInput {
  customerId?: string | null;
  opportunityId?: string | null;
  locationType?: string;
  /** The salesperson who serves; without one, the signed-in employee. */
  salesmanWorkerId?: string | null;
  salesmanUserId?: string | null;
  /** Opens a second visit although there is a session open today; it needs a reason. */
  forceNew?: boolean;
  revisitReason?: string | null;
  /** The cart lines on the screen, which go along into this session. */
  lines?: string[];
  /** The session that they come from. If it has no customer, it ends: a walk-in who has given a name is served in the new one only. */
  walkIn?: string | null;
  /** The session in which the customer was served until a colleague ended it. Its cart goes along too. */
  continues?: string | null;
}

export interface SessionStartResult {
  success: boolean;
  /** The salesperson had a session open with this customer today, and goes on with it. */
  joined?: boolean;
  session_id?: string;
  session_number?: string;
  opportunity_id?: string | null;
  customer_id?: string | null;
  error?: string;
  /** The failure behind `error`. */
  cause?: unknown;
}

export interface SessionEndInput {
  sessionId: string;
  outcome?: string;
  outcomeNotes?: string;
  lostReason?: { primary_reason?: string; notes?: string };
  emptiesCart?: boolean;
}

export interface SessionEndResult {
  success: boolean;
  error?: string;
  /** The failure behind `error`. */
  cause?: unknown;
}

/** The answer to "is a session of mine running". */
export interface ActiveSessionCheck {
  has_active_session: boolean;
  session_id?: string;
  session_number?: string;
  opportunity_id?: string | null;
  customer_id?: string | null;
  started_at?: string;
  products_scanned?: number;
  duration_minutes?: number;
}

/** One of the signed-in employee's active sessions. */
export interface ActiveSessionEntry {
  id: string;
  session_number: string;
  customer_id: string | null;
  customer_code: string | null;
  customer_name: string | null;
  customer_phone: string | null;
  opportunity_id: string | null;
  started_at: string;
  products_scanned: number;
  status: string;
}

export interface SessionSummary {
  session: { duration_minutes?: number } & Partial<SalesSessionRecord>;
  customer: Record<string, unknown>;
  enquiries: { total_scans?: number };
  bucket: Record<string, unknown>;
}

/** A row of `sales_opportunities`, with what `getMyOpportunities` reads along. */
export interface SalesOpportunityRecord {
  id: string;
  company_id: string;
  customer_id: string | null;
  assigned_salesman_id: string | null;
  status: string;
  stage: string;
  probability: number;
  estimated_value: number;
  notes: string | null;
  last_activity_date: string;
  updated_at: string;
  customer?: { id: string; name: string; phone: string | null; email: string | null } | null;
  sessions?: { id: string; session_number: string; status: string }[];
}
