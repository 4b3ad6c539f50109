import type { Database } from '../../server/postgres/database';
import { demoId } from '../ids';
import { takenNumbers } from '../numbers';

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

/** Two years of ended sessions, one in forty of them handed on, with their lines in the visit log. */
export const GROWING_SESSIONS = [
  `with ${takenNumbers('sales_session')}, known as (
     select *, row_number() over (order by session_number) as place from sales_sessions where company_id = $1 and status <> 'active'
   ), grown as (
     insert into sales_sessions (company_id, session_number, customer_id, salesman_id, salesman_worker_id, assigned_by, status,
       outcome, started_at, ended_at, products_scanned, products_added_to_bucket, total_enquiry_value)
     select $1, 'SS-' || to_char(taken.before + n, 'FM999999900000'), customer_id, salesman_id, salesman_worker_id, assigned_by,
       case when n % 40 = 0 then 'transferred' else status end, case when n % 40 <> 0 then outcome end,
       started_at - earlier, ended_at - earlier,
       products_scanned, products_added_to_bucket, total_enquiry_value
     from taken cross join generate_series(1, $2::int) n join known on place = n % (select count(*) from known) + 1
     cross join make_interval(days => n % 701 + 1, mins => n % 47) earlier
     returning *
   )
   insert into customer_visits (company_id, customer_id, visit_date, logged_by, session_id, created_at)
   select $1, customer_id, internal.company_day($1, started_at), coalesce(assigned_by, salesman_id), id, started_at
   from grown where customer_id is not null`,
];
