-- The log of customers who came into the showroom.

create table customer_visits (
  id uuid primary key default gen_random_uuid(),
  company_id uuid not null references companies on delete cascade,
  customer_id uuid not null references customers on delete cascade,
  visit_date date not null default current_date,
  purpose text not null default 'enquiry',
  notes text,
  logged_by uuid references users,
  session_id uuid, -- refers to the sales session, see there
  created_at timestamptz not null default now()
);
create index on customer_visits (company_id, visit_date desc, created_at desc);
create index on customer_visits (customer_id, visit_date desc);
create index on customer_visits (session_id);

-- Several visits on one day count once.
create function count_customer_visits() returns trigger language plpgsql as $$
begin
  update customers
  set (total_visit_count, last_visit_date) = (
    select count(distinct visit_date), max(visit_date) from customer_visits where customer_id = customers.id
  )
  where id in (select customer_id from changed_visits);
  return null;
end $$;
create trigger count_customer_visits after insert on customer_visits
  referencing new table as changed_visits for each statement execute function count_customer_visits();
create trigger recount_customer_visits after update on customer_visits
  referencing new table as changed_visits for each statement execute function count_customer_visits();
