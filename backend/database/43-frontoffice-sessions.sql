-- What the front desk does with showroom sessions.

-- The front desk hands a customer, or a walk-in, to a salesperson.
create function assign_customer_to_salesman(
  p_company_id uuid, p_customer_id uuid default null, p_salesman_id uuid default null, p_salesman_worker_id uuid default null,
  p_assigned_by uuid default null, p_create_opportunity boolean default true, p_create_session boolean default true,
  p_notify boolean default true, p_log_visit boolean default false, p_visit_purpose text default 'enquiry'
) returns jsonb
language plpgsql as $$
declare
  salesman uuid := coalesce(p_salesman_id,
    (select user_id from wos_workers where id = p_salesman_worker_id and company_id = p_company_id));
  customer customers;
  opportunity uuid;
  visit jsonb := '{}';
begin
  if not exists (select from users where id = salesman and company_id = p_company_id) then
    return internal.sales_refusal('That salesperson has no linked user account, so the customer cannot be assigned to them.');
  end if;
  select * into customer from customers where id = p_customer_id and company_id = p_company_id;
  if p_customer_id is not null and not found then
    return internal.sales_refusal('That customer was not found.');
  end if;

  if p_create_opportunity and customer.id is not null then
    select id into opportunity from sales_opportunities
    where company_id = p_company_id and customer_id = customer.id and assigned_salesman_id = salesman and status = 'open'
    order by updated_at desc limit 1;
    if not found then
      insert into sales_opportunities (company_id, customer_id, assigned_salesman_id)
      values (p_company_id, customer.id, salesman) returning id into opportunity;
    end if;
  end if;

  if p_create_session then
    visit := create_sales_session(
      p_company_id => p_company_id, p_customer_id => customer.id, p_salesman_id => salesman, p_opportunity_id => opportunity,
      p_assigned_by => p_assigned_by, p_salesman_worker_id => p_salesman_worker_id);
    if not (visit ->> 'success')::boolean then
      return visit;
    end if;
  end if;

  -- Assigns the customer to the salesperson, who otherwise wouldn't find them: the list shows only one's own customers.
  update customers set assigned_sales_rep_id = salesman where id = customer.id and assigned_sales_rep_id is null;

  if p_log_visit and customer.id is not null then
    -- A customer who is still being served and gets a second salesperson has not come twice.
    insert into customer_visits (company_id, customer_id, visit_date, purpose, logged_by, session_id)
    select p_company_id, customer.id, today, coalesce(p_visit_purpose, 'enquiry'), p_assigned_by, (visit ->> 'session_id')::uuid
    from internal.company_day(p_company_id, now()) today
    where not exists (
      select from customer_visits logged join sales_sessions serving on serving.id = logged.session_id
      where logged.customer_id = customer.id and logged.visit_date = today and serving.status = 'active');
  end if;

  if p_notify then
    insert into inbox_items (company_id, user_id, source_user_id, type, title, message, entity_type, entity_id, priority, metadata)
    values (
      p_company_id, salesman, p_assigned_by, 'customer_assigned', 'Customer assigned to you',
      coalesce(customer.name, 'A walk-in customer') || ' is waiting for you in the showroom.',
      'sales_session', (visit ->> 'session_id')::uuid, 2,
      jsonb_build_object('session_number', visit ->> 'session_number', 'customer_name', customer.name));
  end if;
  return jsonb_build_object('success', true, 'opportunity_id', opportunity, 'session_id', visit ->> 'session_id');
end $$;

-- Once a visit has ended or was handed on, nobody waits for its salesperson any more: the notice that said so closes.
create function internal.close_visit_notice() returns trigger language plpgsql as $$
begin
  update inbox_items set status = 'acted', acted_at = now()
  where type = 'customer_assigned' and entity_id = new.id and status in ('unread', 'read');
  return null;
end $$;

create trigger close_visit_notice after update of status on sales_sessions
for each row when (old.status = 'active' and new.status <> 'active') execute function internal.close_visit_notice();

-- A walk-in turns out to be a customer: the session, its cart and its enquiries become theirs, and the day counts as a visit.
-- Linking the same customer again is no failure: the first answer may have got lost.
create function link_session_to_customer(p_session_id uuid, p_customer_id uuid) returns jsonb
language plpgsql as $$
declare
  visit sales_sessions;
begin
  select * into visit from sales_sessions where id = p_session_id for update;
  if not found then
    return internal.sales_refusal('That session was not found.');
  elsif not exists (select from customers where id = p_customer_id and company_id = visit.company_id) then
    return internal.sales_refusal('That customer was not found.');
  elsif visit.customer_id = p_customer_id then
    return jsonb_build_object('success', true);
  elsif visit.customer_id is not null then
    return internal.sales_refusal('This session has been linked to another customer meanwhile.');
  end if;

  update sales_sessions set
    customer_id = p_customer_id,
    (is_revisit, visit_number, days_since_last_visit) =
      (select facts.* from internal.revisit_facts(visit.company_id, p_customer_id, visit.salesman_id, visit.started_at) facts),
    updated_at = now()
  where id = visit.id;
  update sales_bucket set customer_id = p_customer_id
  where company_id = visit.company_id and session_id = visit.id and customer_id is null and status = 'active';
  update product_enquiry_logs set customer_id = p_customer_id
  where company_id = visit.company_id and session_id = visit.id and customer_id is null;
  insert into customer_visits (company_id, customer_id, visit_date, logged_by, session_id)
  select visit.company_id, p_customer_id, day, visit.assigned_by, visit.id
  from internal.company_day(visit.company_id, visit.started_at) day
  where not exists (select from customer_visits where customer_id = p_customer_id and visit_date = day);
  return jsonb_build_object('success', true);
end $$;
