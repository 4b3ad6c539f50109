-- Numbers and sums that the backend works out, so that a phone never reads every row for them.

-- The April that the present fiscal year began with.
create function internal.fiscal_year_start() returns date language sql stable as $$
  select make_date(extract(year from current_date - interval '3 months')::integer, 4, 1)
$$;

-- The next invoice number of a legal entity, such as MHF-2526-00042. Each fiscal year counts from 1.
create function generate_oc_invoice_number(p_operating_company_id uuid) returns text language plpgsql as $$
declare
  entity operating_companies;
  starts date := internal.fiscal_year_start();
begin
  update operating_companies set
    invoice_sequence = case when current_fy_start < starts then 1 else invoice_sequence + 1 end,
    current_fy_start = greatest(current_fy_start, starts)
  where id = p_operating_company_id
  returning * into entity;
  if entity.id is null then
    raise exception 'No such operating company';
  end if;
  return concat_ws('-', coalesce(nullif(entity.invoice_prefix, ''), 'INV'),
    to_char(starts, 'YY') || to_char(starts + interval '1 year', 'YY'),
    lpad(entity.invoice_sequence::text, greatest(5, length(entity.invoice_sequence::text)), '0'));
end $$;

-- The supplier's own legal entity, else its group's, else the company's default.
create function get_supplier_operating_company(p_supplier_id uuid, p_company_id uuid) returns uuid language sql stable as $$
  select coalesce(
    (
      select coalesce(supplier.operating_company_id, supplier_group.operating_company_id)
      from suppliers supplier left join supplier_groups supplier_group on supplier_group.id = supplier.supplier_group_id
      where supplier.id = p_supplier_id and supplier.company_id = p_company_id
    ),
    (select id from operating_companies where company_id = p_company_id and is_default and is_active limit 1)
  )
$$;

-- What each legal entity invoiced in this fiscal year, beside the turnover that it may reach.
create view oc_invoice_summary as
select entity.company_id, entity.id as operating_company_id, entity.name as oc_name,
  invoiced.turnover as current_fy_turnover, entity.annual_turnover_limit, share.percentage as turnover_percentage,
  coalesce(share.percentage >= entity.turnover_warning_threshold, false) as threshold_warning
from operating_companies entity
cross join lateral (
  select coalesce(sum(total), 0) as turnover from invoices
  where operating_company_id = entity.id and invoice_date >= internal.fiscal_year_start()
    and internal.invoice_sells(status, invoice_type)
) invoiced
cross join lateral (select round(invoiced.turnover * 100 / nullif(entity.annual_turnover_limit, 0), 2) as percentage) share
where entity.is_active
order by entity.name;

create index on invoices (operating_company_id, invoice_date) where operating_company_id is not null;

-- The sums above the invoice list. An open invoice past its due date counts as overdue, as in the list's own filters.
create function invoice_screen_stats(p_company_id uuid, p_scope_created_by uuid default null) returns jsonb language sql stable as $$
  with sums as materialized (
    select case when internal.invoice_is_late(status, due_date, today) then 'overdue' else status end as status,
      case when due_date >= today or due_date is null then 'current' when due_date >= today - 30 then '0-30'
        when due_date >= today - 60 then '30-60' when due_date >= today - 90 then '60-90' else '90+' end as age,
      count(*) as count, sum(balance_due) as amount
    from internal.company_day(p_company_id, now()) today cross join invoices
    where company_id = p_company_id and (p_scope_created_by is null or created_by = p_scope_created_by)
      and (balance_due <> 0 or status in ('overdue', 'unpaid', 'partial'))
    group by 1, 2
    -- Most invoices are settled, and are only counted.
    union all
    select status, null, count(*), 0
    from invoices
    where company_id = p_company_id and (p_scope_created_by is null or created_by = p_scope_created_by)
      and coalesce(balance_due, 0) = 0 and status not in ('overdue', 'unpaid', 'partial')
    group by 1
  ),
  by_status as (select status, sum(count) as count from sums group by status),
  by_age as (
    select age, sum(count) as count, sum(amount) as amount from sums where status in ('unpaid', 'partial', 'overdue') group by age
  )
  select jsonb_build_object(
    'total_count', coalesce(sum(count), 0),
    'total_outstanding', coalesce(sum(amount) filter (where internal.invoice_counts(status)), 0),
    'overdue_count', coalesce(sum(count) filter (where status = 'overdue'), 0),
    'overdue_amount', coalesce(sum(amount) filter (where status = 'overdue'), 0),
    'status_counts', (select coalesce(jsonb_object_agg(status, count), '{}') from by_status),
    'aging', (select coalesce(jsonb_object_agg(age, jsonb_build_object('count', count, 'amount', amount)), '{}') from by_age)
  )
  from sums
$$;

-- The sums above the ledger, with the accounts that it can be narrowed to.
create function ledger_screen_stats(
  p_company_id uuid, p_start_date date default null, p_end_date date default null, p_account_id uuid default null
) returns jsonb language sql stable as $$
  with by_account as materialized (
    select account_id, status, count(*) as count,
      coalesce(sum(amount) filter (where direction = 'debit'), 0) as debit,
      coalesce(sum(amount) filter (where direction = 'credit'), 0) as credit
    from shadow_ledger_entries
    where company_id = p_company_id
      and transaction_date between coalesce(p_start_date, '-infinity') and coalesce(p_end_date, 'infinity')
    group by account_id, status
  ),
  chosen as (select * from by_account where p_account_id is null or account_id = p_account_id),
  by_status as (select status, sum(count) as count from chosen group by status),
  offered as (select account_id, sum(count) as count from by_account group by account_id)
  select jsonb_build_object(
    'total_count', coalesce(sum(count), 0),
    'total_debit', coalesce(sum(debit), 0),
    'total_credit', coalesce(sum(credit), 0),
    'status_counts', (select coalesce(jsonb_object_agg(status, count), '{}') from by_status),
    'accounts', (
      select coalesce(jsonb_agg(jsonb_build_object(
        'id', account.id, 'code', account_code, 'name', account_name, 'entry_count', count) order by account_code), '[]')
      from offered join chart_of_accounts account on account.id = account_id
    )
  )
  from chosen
$$;
