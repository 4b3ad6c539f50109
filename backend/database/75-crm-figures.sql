-- The CRM figures of a period and the records behind them. Both are taken from the functions of this schema, so that a figure
-- and its records cannot disagree. Days are those of the company's clock.
create schema crm;

create function crm.day_start(p_company_id uuid, p_day date) returns timestamptz language sql stable as $$
  select p_day::timestamp at time zone internal.company_zone(p_company_id)
$$;

create function crm.channel(p_source text) returns text language sql immutable as $$
  select case
    when p_source ilike 'whatsapp%' then 'whatsapp'
    when p_source ilike 'instagram%' then 'instagram'
    when p_source ilike 'facebook%' then 'facebook'
    when p_source ilike 'website%' then 'website'
    else 'others'
  end
$$;

create function crm.inquiries(p_company_id uuid, p_from date, p_to date) returns setof crm_leads language sql stable as $$
  select * from crm_leads where company_id = p_company_id and not is_deleted
    and created_at >= (select crm.day_start(p_company_id, p_from)) and created_at < (select crm.day_start(p_company_id, p_to + 1))
$$;

create function crm.new_customers(p_company_id uuid, p_from date, p_to date) returns setof customers language sql stable as $$
  select * from customers where company_id = p_company_id and not is_deleted
    and created_at >= (select crm.day_start(p_company_id, p_from)) and created_at < (select crm.day_start(p_company_id, p_to + 1))
$$;

-- The showroom visits of a period. A visit that was handed to a colleague counts once, by the colleague's session.
create function crm.visits(p_company_id uuid, p_from date, p_to date) returns setof sales_sessions language sql stable as $$
  select * from sales_sessions where company_id = p_company_id and status <> 'transferred'
    and started_at >= (select crm.day_start(p_company_id, p_from)) and started_at < (select crm.day_start(p_company_id, p_to + 1))
$$;

create function crm.quotes(p_company_id uuid, p_from date, p_to date) returns setof quotes language sql stable as $$
  select * from quotes where company_id = p_company_id and quote_date between p_from and p_to
$$;

create function crm.orders(p_company_id uuid, p_from date, p_to date) returns setof sales_orders language sql stable as $$
  select * from sales_orders where company_id = p_company_id and order_date between p_from and p_to and internal.order_counts(status)
$$;

create function crm.invoices(p_company_id uuid, p_from date, p_to date) returns setof invoices language sql stable as $$
  select * from invoices
  where company_id = p_company_id and invoice_date between p_from and p_to and internal.invoice_sells(status, invoice_type)
$$;

create function crm.reviews(p_company_id uuid, p_from date, p_to date) returns setof customer_interactions language sql stable as $$
  select * from customer_interactions where company_id = p_company_id and review_given and review_rating is not null
    and review_given_at >= (select crm.day_start(p_company_id, p_from))
    and review_given_at < (select crm.day_start(p_company_id, p_to + 1))
$$;

-- Whether a visit led to a purchase: it ended with one, or a quote written during it has become an order. The session of a
-- colleague who handed the customer on within the last 12 hours counts as part of the visit.
create function crm.led_to_purchase(visit sales_sessions) returns boolean language plpgsql stable as $$
begin
  return coalesce(visit.outcome in ('purchased', 'converted'), false) or exists (
    select from quotes where customer_id = visit.customer_id and status = 'converted'
      and created_at between visit.started_at and coalesce(visit.ended_at, now())
  ) or exists (
    select from sales_sessions earlier
    where company_id = visit.company_id and customer_id = visit.customer_id and status = 'transferred'
      and started_at < visit.started_at and started_at > visit.started_at - interval '12 hours' and crm.led_to_purchase(earlier));
end $$;

-- The figures of the CRM tab. `value` counts all time, `current` and `previous` the two periods. "Opportunities" are quotes, as
-- the tile opens the list of quotes.
create function crm_overview_stats(p_company_id uuid, p_from date, p_to date, p_prev_from date, p_prev_to date)
returns jsonb language plpgsql stable as $$
begin
  return jsonb_build_object(
    'kpis', jsonb_build_object(
      'customers', jsonb_build_object(
        'value', (select count(*) from customers where company_id = p_company_id and not is_deleted),
        'current', (select count(*) from crm.new_customers(p_company_id, p_from, p_to)),
        'previous', (select count(*) from crm.new_customers(p_company_id, p_prev_from, p_prev_to))),
      'inquiries', jsonb_build_object(
        'value', (select count(*) from crm_leads where company_id = p_company_id and not is_deleted),
        'current', (select count(*) from crm.inquiries(p_company_id, p_from, p_to)),
        'previous', (select count(*) from crm.inquiries(p_company_id, p_prev_from, p_prev_to))),
      'opportunities', jsonb_build_object(
        'value', (select count(*) from quotes where company_id = p_company_id),
        'current', (select count(*) from crm.quotes(p_company_id, p_from, p_to)),
        'previous', (select count(*) from crm.quotes(p_company_id, p_prev_from, p_prev_to))),
      'revenue', jsonb_build_object(
        'value', (select coalesce(sum(total), 0) from crm.invoices(p_company_id, '-infinity', 'infinity')),
        'current', (select coalesce(sum(total), 0) from crm.invoices(p_company_id, p_from, p_to)),
        'previous', (select coalesce(sum(total), 0) from crm.invoices(p_company_id, p_prev_from, p_prev_to)))),
    'visit_to_purchase', (
      select jsonb_build_object('visits', count(*), 'purchased', count(*) filter (where crm.led_to_purchase(visit)))
      from crm.visits(p_company_id, p_from, p_to) visit),
    'quote_to_order', (
      select jsonb_build_object('quotes', count(*), 'converted', count(*) filter (where status = 'converted'))
      from crm.quotes(p_company_id, p_from, p_to)),
    'orders_payments', (
      select jsonb_build_object('total', count(*),
        'fully_paid', count(*) filter (where payment_status = 'paid'),
        'partially_paid', count(*) filter (where payment_status = 'partial'),
        'pending', count(*) filter (where payment_status not in ('paid', 'partial')))
      from crm.orders(p_company_id, p_from, p_to)),
    'inquiries_by_source', (
      select jsonb_build_object('total', coalesce(sum(n), 0), 'channels', coalesce(jsonb_object_agg(channel, n), '{}'))
      from (select crm.channel(source) as channel, count(*) as n from crm.inquiries(p_company_id, p_from, p_to) group by 1) counted),
    'sentiment', (
      select jsonb_build_object('total', count(*), 'positive', count(*) filter (where review_rating >= 4),
        'neutral', count(*) filter (where review_rating = 3), 'negative', count(*) filter (where review_rating <= 2))
      from crm.reviews(p_company_id, p_from, p_to)
    ) || (
      select jsonb_build_object('prev_total', count(*), 'prev_positive', count(*) filter (where review_rating >= 4))
      from crm.reviews(p_company_id, p_prev_from, p_prev_to)),
    'recent_inquiries', (
      select coalesce(jsonb_agg(newest), '[]') from (
        select id, name, crm.channel(source) as channel, status, created_at,
          coalesce(requirement_details, project_type, company_name, 'General inquiry') as subject
        from crm_leads where company_id = p_company_id and not is_deleted order by created_at desc, id desc limit 5
      ) newest),
    'upcoming_followups', (
      select coalesce(jsonb_agg(soonest), '[]') from (
        select followup.id, subject, description, scheduled_date, left(scheduled_time::text, 5) as scheduled_time,
          case when subject ilike '%visit%' then 'visit' when subject ilike '%quot%' then 'quote' else 'call' end as kind,
          -- No name where the subject contains it already.
          case when strpos(subject, person.name) = 0 then person.name end as counterparty
        from crm_followups followup, lateral (
          select coalesce((select name from crm_leads where id = followup.lead_id),
            (select name from customers where id = followup.customer_id)) as name
        ) person
        where company_id = p_company_id and status = 'pending'
        order by scheduled_date, followup.scheduled_time, followup.id limit 5
      ) soonest),
    'pending_followup_count', (select count(*) from crm_followups where company_id = p_company_id and status = 'pending')
  );
end $$;

-- One record behind a CRM figure, whatever its table. The screen groups the records by `heading`.
create type crm.figure_record as (
  id uuid, date date, written_at timestamptz, title text, subtitle text, reference text, status text, amount numeric,
  balance numeric, customer_id uuid, heading text
);

create function crm.figure_records(p_company_id uuid, p_metric text, p_from date, p_to date)
returns setof crm.figure_record language sql stable as $$
  select id, (created_at at time zone (select internal.company_zone(p_company_id)))::date, created_at, name,
    coalesce(requirement_details, project_type, company_name, 'General inquiry'), replace(source, '_', ' '), status,
    estimated_value, null::numeric, (select id from customers where lead_id = lead.id and not is_deleted),
    coalesce(replace(source, '_', ' '), 'Other')
  from crm.inquiries(p_company_id, p_from, p_to) lead where p_metric = 'inquiries'
  union all
  select visit.id, (started_at at time zone (select internal.company_zone(p_company_id)))::date, started_at,
    coalesce(customer.name, 'Walk-in customer'), concat_ws(' · ', 'With ' || seller.name, visit.notes), session_number,
    coalesce(outcome, visit.status), null, null, customer_id, seller.name
  from crm.visits(p_company_id, p_from, p_to) visit
  left join customers customer on customer.id = customer_id left join users seller on seller.id = salesman_id
  where p_metric = 'visits'
  union all
  select quote.id, quote_date, quote.created_at, coalesce(customer.name, customer_name, 'Walk-in customer'),
    coalesce('Quoted by ' || seller.name, 'Quote'), quote_number, quote.status, grand_total, null, customer_id,
    coalesce(seller.name, 'Unassigned')
  from crm.quotes(p_company_id, p_from, p_to) quote
  left join customers customer on customer.id = customer_id left join users seller on seller.id = quote.created_by
  where p_metric = 'quotes'
  union all
  select sale.id, order_date, sale.created_at, coalesce(customer.name, 'Walk-in customer'),
    coalesce('Sold by ' || seller.name, 'Order'), order_number,
    -- A draft order has no payment status yet.
    case sale.status when 'draft' then 'draft' else payment_status end, grand_total, internal.order_due(sale.id), customer_id,
    case when p_metric = 'orders' then coalesce(seller.name, 'Unassigned')
      when payment_status = 'partial' then 'Part paid' else 'Not paid' end
  from crm.orders(p_company_id, p_from, p_to) sale
  left join customers customer on customer.id = customer_id
  left join users seller on seller.id = coalesce(sales_representative_id, sale.created_by)
  where p_metric = 'orders' or (p_metric = 'payments' and payment_status <> 'paid')
  union all
  select invoice.id, invoice_date, invoice.created_at, coalesce(customer.name, customer_name, 'Walk-in customer'),
    coalesce('Order ' || order_number, 'Invoice'), invoice_number, invoice.status, total, balance_due, invoice.customer_id,
    coalesce(customer.name, customer_name, 'Walk-in customer')
  from crm.invoices(p_company_id, p_from, p_to) invoice
  left join customers customer on customer.id = invoice.customer_id
  left join sales_orders sale on sale.id = coalesce(sales_order_id, parent_sales_order_id)
  where p_metric = 'revenue'
  union all
  select review.id, (review_given_at at time zone (select internal.company_zone(p_company_id)))::date, review_given_at, customer.name,
    coalesce(review_text, 'No comment'), review_rating || '★', null, null, null, customer_id,
    case when review_rating >= 4 then 'Happy' when review_rating = 3 then 'Neutral' else 'Unhappy' end
  from crm.reviews(p_company_id, p_from, p_to) review left join customers customer on customer.id = customer_id
  where p_metric = 'online'
$$;

-- The five product lines of a record with the highest amounts, and how many more it has.
create function crm.lines_of(p_id uuid) returns jsonb language sql stable as $$
  select jsonb_build_object(
    'items', coalesce(jsonb_agg(to_jsonb(line) - 'place' order by place) filter (where place <= 5), '[]'),
    'item_overflow', count(*) filter (where place > 5))
  from (
    select *, row_number() over (order by amount desc, name) as place from (
      select product_id, name, quantity, final_price as amount from sales_order_items where order_id = p_id
      union all
      select product_id, name, quantity, final_price from invoices invoice
      join sales_order_items on order_id = coalesce(sales_order_id, parent_sales_order_id)
      where invoice.id = p_id and (
        sales_order_id is not null or sales_order_items.operating_company_id is not distinct from invoice.operating_company_id)
      union all
      select nullif(line ->> 'product_id', '')::uuid, line ->> 'name', (line ->> 'quantity')::numeric, (line ->> 'total')::numeric
      from quotes, jsonb_path_query(items, '$[*]') line where quotes.id = p_id
      union all
      select product_id, product_name, quantity, line_total from sales_bucket where session_id = p_id and status <> 'removed'
    ) lines
  ) line
$$;
create index on sales_bucket (session_id);

-- The latest 200 records of a figure, its largest groups, and a claim by which it can be verified. Everybody in the company
-- may see these, so the claim names no permission.
create function crm_summary_detail(p_company_id uuid, p_metric text, p_from date, p_to date)
returns jsonb language plpgsql as $$
declare
  metric record;
  records crm.figure_record[];
  claim assistant.claims;
begin
  select * into metric from (values
    ('inquiries', 'Inquiries', 'count', 'crm_leads', 'LeadDetail', 'leadId', 'The leads first recorded in the period, whatever became of them.'),
    ('visits', 'Visits', 'count', 'sales_sessions', 'SessionDetail', 'sessionId', 'The sales sessions started in the period. One that was handed to a colleague counts once.'),
    ('quotes', 'Quotes', 'count', 'quotes', 'QuoteDetail', 'quoteId', 'The quotes dated in the period, whatever became of them.'),
    ('orders', 'Orders', 'count', 'sales_orders', 'OrderDetail', 'orderId', 'The orders dated in the period. Cancelled orders are left out.'),
    ('payments', 'Orders to collect on', 'count', 'sales_orders', 'OrderDetail', 'orderId', 'The orders dated in the period that are not fully paid today. Cancelled orders are left out; on a draft nothing is due yet.'),
    ('revenue', 'Invoices', 'money', 'invoices', 'InvoiceDetail', 'invoiceId', 'The totals, with tax, of the invoices dated in the period. Drafts, credit notes and what was cancelled or refunded are left out.'),
    ('online', 'Reviews', 'count', 'customer_interactions', '', '', 'The ratings that customers gave in the period.')
  ) known (key, label, unit, source, route, route_param, basis) where key = p_metric;
  if not found then
    raise exception 'Unknown metric: %', p_metric using errcode = '22023';
  end if;

  records := array(select counted from crm.figure_records(p_company_id, p_metric, p_from, p_to) counted);
  if cardinality(records) > 0 then
    claim := assistant.record_claim(
      p_company_id, case when p_metric = 'revenue' then 'Revenue' else metric.label end, metric.basis, metric.unit, array(
        select (title, date, reference, case when metric.unit = 'money' then amount end, metric.source, id)::assistant.evidence
        from unnest(records)
      ), p_from, p_to);
  end if;

  return jsonb_build_object(
    'label', metric.label, 'total', cardinality(records), 'shown', least(cardinality(records), 200), 'claim_id', claim.id,
    'breakdown', (
      select coalesce(jsonb_agg(largest), '[]') from (
        select heading as key, heading as label, count(*) as n,
          case when p_metric = 'payments' then sum(balance) when p_metric <> 'inquiries' then sum(amount) end as amount
        from unnest(records) group by 1 order by 4 desc nulls last, 3 desc, 1 limit 6
      ) largest),
    'rows', (
      select coalesce(jsonb_agg(
        jsonb_build_object('id', id, 'title', title, 'subtitle', subtitle, 'meta', reference, 'status', status, 'date', date,
          'amount', amount, 'balance', balance, 'customer_id', customer_id, 'route', metric.route,
          'route_param', metric.route_param) || crm.lines_of(id)
        order by date desc, written_at desc, id desc), '[]')
      from (select * from unnest(records) order by date desc, written_at desc, id desc limit 200) latest)
  );
end $$;
