import { supabase } from '@/app/backend/client';
import { commitRecord } from '@/app/backend/commit/commitRecord';

/** A row of `customer_visits`. */
interface CustomerVisitRecord {
  id: string;
  company_id: string;
  customer_id: string;
  /** "YYYY-MM-DD", by the calendar of the phone that logged it. */
  visit_date: string;
  purpose: string;
  notes: string | null;
  logged_by: string | null;
  session_id: string | null;
  created_at: string;
}

export interface VisitEntry extends Pick<CustomerVisitRecord, 'id' | 'visit_date' | 'purpose' | 'notes'> {
  customer: { name: string; phone: string | null; code: string | null } | null;
  session: { session_number: string } | null;
  logger: { name: string | null } | null;
}

const ENTRY: string =
  'id, visit_date, purpose, notes, customer:customers!customer_visits_customer_id_fkey(name, phone, code), ' +
  'session:sales_sessions!customer_visits_session_id_fkey(session_number), logger:users!customer_visits_logged_by_fkey(name)';

/** The latest fifty visits of a day, or of all days. */
export async function loadVisits(companyId: string, day: string | null): Promise<VisitEntry[]> {
  let query = supabase.from('customer_visits').select(ENTRY).eq('company_id', companyId);
  if (day) query = query.eq('visit_date', day);
  const { data } = await query
    .order('visit_date', { ascending: false })
    .order('created_at', { ascending: false })
    .order('id')
    .limit(50)
    .throwOnError();
  return data as unknown as VisitEntry[];
}

type NewVisit = Omit<CustomerVisitRecord, 'session_id' | 'created_at' | 'notes'> & { notes?: string | null };

/** Sent again under the same id, it is still one visit. */
export const logVisit = (visit: NewVisit) =>
  commitRecord({ table: 'customer_visits', entered: visit, subject: ['customer_id'] });
