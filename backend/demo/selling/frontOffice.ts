import type { Database } from '../../server/postgres/database';
import { demoId } from '../ids';

/** The front desk's side of the showrooms' sessions: reem received most of Oasis's visitors, and every known one is in the visit log. */
export async function seedFrontOffice(db: Database) {
  await db.query(
    `update sales_sessions set assigned_by = $2 where company_id = $1 and right(session_number, 2)::int % 4 <> 0`,
    [demoId('company:oasis'), demoId('user:reem')],
  );
  await db.query(
    `insert into customer_visits (company_id, customer_id, visit_date, purpose, logged_by, session_id, created_at)
     select company_id, customer_id, internal.company_day(company_id, started_at), 'enquiry', coalesce(assigned_by, salesman_id), id, started_at
     from sales_sessions where customer_id is not null`,
  );
  // The log reaches further back than the sessions do.
  await db.query(
    `update sales_sessions s set (is_revisit, visit_number, days_since_last_visit) = (
       select count(*) > 0, count(distinct visit_date) + 1, internal.company_day(s.company_id, s.started_at) - max(visit_date)
       from customer_visits where customer_id = s.customer_id and visit_date < internal.company_day(s.company_id, s.started_at))
     where customer_id is not null and days_since_last_visit is distinct from 0`,
  );
}
