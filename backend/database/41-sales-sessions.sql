-- Opening, ending and reading showroom sessions, and what happens in them. Every salesperson has a session of their own with a
-- customer.

create function internal.next_session_number(p_company_id uuid) returns text
language sql as $$ select internal.next_code(p_company_id, 'sales_session', 'SS-', 'sales_sessions', 'session_number') $$;

create function internal.sales_refusal(p_error text) returns jsonb
language sql immutable as $$ select jsonb_build_object('success', false, 'error', p_error) $$;

create function internal.sales_session_answer(p_session sales_sessions, p_joined boolean) returns jsonb
language sql immutable as $$
  select jsonb_build_object(
    'success', true, 'joined', p_joined, 'session_id', p_session.id, 'session_number', p_session.session_number,
    'opportunity_id', p_session.opportunity_id, 'customer_id', p_session.customer_id)
$$;

-- Whether the customer has come before, and when. Left out is what belongs to this same visit: an entry in the day's log, the
-- session of a colleague who is still serving, and one that was handed on.
create function internal.revisit_facts(
  p_company_id uuid, p_customer_id uuid, p_salesman_id uuid, p_started_at timestamptz,
  out is_revisit boolean, out visit_number integer, out days_since_last_visit integer
)
language sql stable as $$
  with visit as (select internal.company_day(p_company_id, p_started_at) as today),
  earlier (day) as (
    select visit_date from customer_visits, visit where customer_id = p_customer_id and visit_date < today
    union
    select day from visit, sales_sessions s, internal.company_day(s.company_id, s.started_at) day
    where s.company_id = p_company_id and s.customer_id = p_customer_id and s.started_at < p_started_at
      and not (day = today and (s.status = 'transferred' or s.status = 'active' and s.salesman_id <> p_salesman_id))
  )
  select count(day) > 0, count(day) filter (where day < today)::int + 1, today - max(day)
  from visit left join earlier on true group by today
$$;

create function create_sales_session(
  p_company_id uuid, p_customer_id uuid default null, p_salesman_id uuid default null, p_opportunity_id uuid default null,
  p_assigned_by uuid default null, p_location_type text default 'showroom', p_salesman_worker_id uuid default null,
  p_force_new boolean default false, p_revisit_reason text default null
) returns jsonb
language plpgsql as $$
declare
  visit sales_sessions;
begin
  if not exists (select from users where id = p_salesman_id and company_id = p_company_id) then
    return internal.sales_refusal('That salesperson was not found.');
  end if;
  if p_customer_id is not null and not exists (select from customers where id = p_customer_id and company_id = p_company_id) then
    return internal.sales_refusal('That customer was not found.');
  end if;

  -- One start at a time in a company, so that two phones don't open the same visit twice.
  perform pg_advisory_xact_lock(hashtextextended('sales_sessions ' || p_company_id, 0));

  if p_customer_id is not null then
    select * into visit from sales_sessions
    where company_id = p_company_id and customer_id = p_customer_id and salesman_id = p_salesman_id and status = 'active'
      and internal.company_day(p_company_id, started_at) = internal.company_day(p_company_id, now())
    order by started_at desc, id
    limit 1;
    if found and not p_force_new then
      return internal.sales_session_answer(visit, true);
    elsif found and trim(coalesce(p_revisit_reason, '')) = '' then
      return internal.sales_refusal('A second visit on the same day needs a reason.');
    end if;
  end if;

  insert into sales_sessions (
    company_id, session_number, customer_id, salesman_id, salesman_worker_id, assigned_by, opportunity_id, location_type,
    is_revisit, visit_number, days_since_last_visit, revisit_reason)
  select
    p_company_id, internal.next_session_number(p_company_id), p_customer_id, p_salesman_id,
    coalesce(p_salesman_worker_id,
      (select id from wos_workers where user_id = p_salesman_id and company_id = p_company_id order by id limit 1)),
    p_assigned_by,
    coalesce(p_opportunity_id,
      (select id from sales_opportunities
       where company_id = p_company_id and customer_id = p_customer_id and status = 'open' order by updated_at desc, id limit 1)),
    coalesce(nullif(p_location_type, ''), 'showroom'),
    facts.is_revisit, facts.visit_number, facts.days_since_last_visit, nullif(trim(p_revisit_reason), '')
  from internal.revisit_facts(p_company_id, p_customer_id, p_salesman_id, now()) facts
  returning * into visit;
  return internal.sales_session_answer(visit, false);
end $$;

-- Ending a session that has ended already changes nothing and is no failure: the first answer may have got lost. The note of a session
-- that was reopened stays, and the new one follows on a line of its own.
create function end_sales_session(
  p_session_id uuid, p_outcome text default null, p_outcome_notes text default null,
  p_lost_reason text default null, p_lost_notes text default null
) returns jsonb
language plpgsql as $$
declare
  visit sales_sessions;
begin
  select * into visit from sales_sessions where id = p_session_id for update;
  if not found then
    return internal.sales_refusal('That session was not found.');
  end if;
  if visit.status in ('active', 'pending') then
    update sales_sessions set
      status = 'completed', ended_at = now(), outcome = p_outcome,
      notes = nullif(concat_ws(e'\n', notes, nullif(trim(p_outcome_notes), '')), ''),
      lost_reason = p_lost_reason, lost_notes = p_lost_notes, updated_at = now()
    where id = p_session_id;
  end if;
  return jsonb_build_object('success', true, 'session_id', p_session_id);
end $$;

create function get_active_session(p_user_id uuid, p_company_id uuid) returns jsonb
language sql stable as $$
  select coalesce(
    (select jsonb_build_object(
       'has_active_session', true, 'session_id', s.id, 'session_number', s.session_number, 'opportunity_id', s.opportunity_id,
       'customer_id', s.customer_id, 'started_at', s.started_at, 'products_scanned', s.products_scanned,
       'duration_minutes', floor(extract(epoch from now() - s.started_at) / 60)::int)
     from sales_sessions s where s.company_id = p_company_id and s.salesman_id = p_user_id and s.status = 'active'
     order by s.started_at desc, s.id limit 1),
    '{"has_active_session": false}')
$$;

create function get_my_active_sessions(p_user_id uuid, p_company_id uuid, p_limit integer default 5)
returns table (
  id uuid, session_number text, customer_id uuid, customer_code text, customer_name text, customer_phone text,
  opportunity_id uuid, started_at timestamptz, products_scanned integer, status text)
language sql stable as $$
  select s.id, s.session_number, s.customer_id, c.code, c.name, c.phone, s.opportunity_id, s.started_at, s.products_scanned, s.status
  from sales_sessions s
  left join customers c on c.id = s.customer_id
  where s.company_id = p_company_id and s.salesman_id = p_user_id and s.status = 'active'
  order by s.started_at desc, s.id
  limit p_limit
$$;

create function get_session_summary(p_session_id uuid) returns jsonb
language sql stable as $$
  select coalesce((
    select jsonb_build_object(
      'success', true,
      'session', to_jsonb(s) || jsonb_build_object(
        'duration_minutes', floor(extract(epoch from coalesce(s.ended_at, now()) - s.started_at) / 60)::int),
      'customer', (select to_jsonb(c) from (select id, code, name, phone, email from customers where id = s.customer_id) c),
      'enquiries', (
        select jsonb_build_object(
          'total_scans', count(*) filter (where action = 'scanned'), 'total', count(*),
          'products', count(distinct coalesce(product_id, custom_product_id)))
        from product_enquiry_logs where session_id = s.id),
      'bucket', (
        select jsonb_build_object('items_count', count(*), 'total', coalesce(sum(line_total), 0))
        from sales_bucket where session_id = s.id and status = 'active'))
    from sales_sessions s where s.id = p_session_id), internal.sales_refusal('That session was not found.'))
$$;

-- Changes of a cart line come without a session. They belong to the visit whose line was written last, by the newest transaction (`xmin`).
create function log_product_enquiry(
  p_company_id uuid, p_product_id uuid, p_action text, p_session_id uuid default null, p_opportunity_id uuid default null,
  p_customer_id uuid default null, p_scan_type text default null, p_quantity integer default 1, p_unit_price numeric default null,
  p_user_id uuid default null, p_custom_product_id uuid default null
) returns jsonb
language plpgsql as $$
declare
  visit sales_sessions;
  enquiry uuid;
begin
  select s.* into visit from sales_sessions s
  where s.company_id = p_company_id and s.id = coalesce(p_session_id, (
    select b.session_id from sales_bucket b
    where b.company_id = p_company_id and b.user_id = p_user_id and b.product_id = p_product_id
      and p_action in ('quantity_changed', 'discount_requested', 'removed_from_bucket')
    order by age(b.xmin), b.created_at desc limit 1));

  insert into product_enquiry_logs (
    company_id, session_id, opportunity_id, customer_id, user_id, product_id, custom_product_id, action, scan_type,
    quantity_enquired, unit_price_at_enquiry)
  values (
    p_company_id, visit.id, coalesce(p_opportunity_id, visit.opportunity_id), coalesce(p_customer_id, visit.customer_id),
    p_user_id, p_product_id, p_custom_product_id, p_action, p_scan_type, coalesce(p_quantity, 1), p_unit_price)
  returning id into enquiry;

  update sales_sessions set
    products_scanned = products_scanned + (p_action = 'scanned')::int,
    products_added_to_bucket = products_added_to_bucket + (p_action in ('added_to_bucket', 'custom_product_added'))::int,
    total_enquiry_value = total_enquiry_value
      + case when p_action in ('scanned', 'custom_product_added') then coalesce(p_unit_price * p_quantity, 0) else 0 end,
    updated_at = now()
  where id = visit.id;
  return jsonb_build_object('success', true, 'enquiry_id', enquiry);
end $$;

create function log_product_search(
  p_company_id uuid, p_search_query text, p_search_type text default 'text', p_filters jsonb default '{}',
  p_results_count integer default 0, p_session_id uuid default null
) returns jsonb
language sql as $$
  insert into internal.product_search_logs (company_id, session_id, search_query, search_type, filters, results_count)
  values (p_company_id, p_session_id, p_search_query, p_search_type, p_filters, p_results_count)
  returning jsonb_build_object('success', true, 'search_id', id)
$$;

create function get_salesman_daily_stats(p_company_id uuid, p_salesman_id uuid default null, p_date date default null) returns jsonb
language sql stable as $$
  select jsonb_build_object('stats', coalesce(jsonb_agg(to_jsonb(day) order by day.salesman_name, day.salesman_id), '[]'))
  from (
    select s.salesman_id, u.name as salesman_name, count(*) as sessions, count(*) filter (where s.status = 'active') as active_sessions,
      count(*) filter (where s.outcome = 'quoted') as quoted_sessions, sum(s.products_scanned) as products_scanned,
      sum(s.products_added_to_bucket) as products_added_to_bucket, sum(s.total_enquiry_value) as total_enquiry_value
    from sales_sessions s join users u on u.id = s.salesman_id
    where s.company_id = p_company_id and (p_salesman_id is null or s.salesman_id = p_salesman_id)
      and internal.company_day(p_company_id, s.started_at) = coalesce(p_date, internal.company_day(p_company_id, now()))
    group by s.salesman_id, u.name
  ) day
$$;
