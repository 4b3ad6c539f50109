-- The figures of the finance hub and its two lists. Their days are UTC days, as in the lists' own filters.

-- These two serve the lists, newest first. With the included columns a period's sums need no look at the table.
create index transactions_newest on transactions (company_id, transaction_date desc nulls last, id desc)
  include (transaction_type, transaction_subtype, status, amount);
create index transactions_newest_expenses on transactions (company_id, transaction_date desc nulls last, id desc)
  include (expense_category_id, status, amount) where is_expense;
-- These two serve the sums of all time, which are grouped by the same columns.
create index transactions_by_kind on transactions (company_id, transaction_type, status, transaction_subtype)
  include (transaction_date, amount);
create index transactions_by_category on transactions (company_id, expense_category_id, status) include (amount) where is_expense;

-- The figures above the list of payments. `force_custom_plan`, because all time needs another index than a month.
create function payment_screen_stats(p_company_id uuid, p_start date default null)
returns jsonb language plpgsql stable set plan_cache_mode = force_custom_plan as $$
begin
  return (
    with sums as materialized (
      select transaction_type as type, status, coalesce(nullif(transaction_subtype, ''), 'other_' || transaction_type) as subtype,
        count(*) as count, sum(amount) as amount
      from transactions
      where company_id = p_company_id and transaction_type in ('receipt', 'payment')
        and transaction_date >= coalesce(p_start, '-infinity')
      group by transaction_type, status, transaction_subtype
    ),
    by_status as (select status, sum(count) as count from sums group by status),
    by_subtype as (
      select subtype, sum(count) as count, coalesce(sum(amount) filter (where status = 'completed'), 0) as amount
      from sums group by subtype
    )
    select jsonb_build_object(
      'total_count', coalesce(sum(count), 0),
      'received_count', coalesce(sum(count) filter (where status = 'completed' and type = 'receipt'), 0),
      'received_amount', coalesce(sum(amount) filter (where status = 'completed' and type = 'receipt'), 0),
      'paid_count', coalesce(sum(count) filter (where status = 'completed' and type = 'payment'), 0),
      'paid_amount', coalesce(sum(amount) filter (where status = 'completed' and type = 'payment'), 0),
      'pending_count', coalesce(sum(count) filter (where status = 'pending'), 0),
      'pending_amount', coalesce(sum(amount) filter (where status = 'pending'), 0),
      'status_counts', (select coalesce(jsonb_object_agg(status, count), '{}') from by_status),
      'subtype_stats', (
        select coalesce(jsonb_object_agg(subtype, jsonb_build_object('count', count, 'amount', amount)), '{}') from by_subtype
      )
    )
    from sums
  );
end
$$;

-- The figures above the list of expenses. Cancelled and reversed expenses are counted, as the list shows them, but their
-- amounts are left out.
create function expense_screen_stats(p_company_id uuid) returns jsonb language sql stable as $$
  with days as materialized (
    select today, date_trunc('month', today)::date as month, (date_trunc('month', today) - interval '1 month')::date as prev_month
    from internal.company_day(p_company_id, now()) today
  ),
  sums as materialized (
    select expense_category_id, status, count(*) as count,
      case when status in ('cancelled', 'reversed') then 0 else sum(amount) end as amount
    from transactions
    where company_id = p_company_id and is_expense
    group by 1, 2
  ),
  recent as materialized (
    select transaction_date as day, count(*) as count,
      sum(amount) filter (where status not in ('cancelled', 'reversed')) as amount
    from transactions
    where company_id = p_company_id and is_expense and transaction_date >= (select prev_month from days)
    group by 1
  ),
  by_status as (select status, sum(count) as count from sums group by status),
  by_category as (
    select expense_category_id as id, coalesce(category_name, 'Uncategorized') as name, sum(count) as count, sum(amount) as amount
    from sums left join expense_categories category on category.id = expense_category_id
    group by 1, 2
  )
  select jsonb_build_object(
    'total_count', (select coalesce(sum(count), 0) from sums),
    'total_amount', (select coalesce(sum(amount), 0) from sums),
    'today', jsonb_build_object(
      'count', coalesce(sum(count) filter (where day = today), 0), 'amount', coalesce(sum(amount) filter (where day = today), 0)),
    'week', jsonb_build_object(
      'count', coalesce(sum(count) filter (where day >= today - 6), 0),
      'amount', coalesce(sum(amount) filter (where day >= today - 6), 0)),
    'month', jsonb_build_object(
      'count', coalesce(sum(count) filter (where day >= month), 0), 'amount', coalesce(sum(amount) filter (where day >= month), 0)),
    'prev_month_amount', coalesce(sum(amount) filter (where day < month), 0),
    'status_counts', (select coalesce(jsonb_object_agg(status, count), '{}') from by_status),
    'categories', (select coalesce(jsonb_agg(to_jsonb(by_category) order by amount desc, name), '[]') from by_category)
  )
  from recent cross join days
$$;

-- These two hold only what is still open, so that the finance hub never reads the company's whole history.
create index transactions_open on transactions (company_id)
  where status = 'pending' or transaction_subtype in ('loan_received', 'loan_repayment');
create index invoices_owed on invoices (company_id) include (status, due_date, balance_due, created_by)
  where balance_due <> 0 or status in ('overdue', 'unpaid', 'partial');

-- The figures of the finance hub, for a period and the one before it. In plpgsql, because `vendor_bills` is created only by a
-- later file.
create function finance_screen_stats(p_company_id uuid, p_start date default null, p_prev_start date default null)
returns jsonb language plpgsql stable set plan_cache_mode = force_custom_plan as $$
declare
  today date := internal.company_day(p_company_id, now());
begin
  return (
    with sums as (
      select transaction_type = 'receipt' as is_in, p_start is null or transaction_date >= p_start as is_current,
        transaction_date >= p_prev_start and transaction_date < p_start as is_previous, count(*) as count, sum(amount) as amount
      from transactions
      where company_id = p_company_id and transaction_type in ('receipt', 'payment') and status = 'completed'
        and (p_start is null or transaction_date >= least(p_start, p_prev_start))
      group by 1, 2, 3
    ),
    cash as (
      select coalesce(sum(amount) filter (where is_current and is_in), 0) as cash_in,
        coalesce(sum(count) filter (where is_current and is_in), 0) as cash_in_count,
        coalesce(sum(amount) filter (where is_current and not is_in), 0) as cash_out,
        coalesce(sum(count) filter (where is_current and not is_in), 0) as cash_out_count,
        coalesce(sum(amount) filter (where is_previous and is_in), 0) as prev_cash_in,
        coalesce(sum(amount) filter (where is_previous and not is_in), 0) as prev_cash_out,
        coalesce(sum(count) filter (where is_previous), 0) as prev_count
      from sums
    ),
    waiting as (
      select count(*) filter (where is_cash and status = 'pending') as pending_payments_count,
        coalesce(sum(amount) filter (where is_cash and status = 'pending'), 0) as pending_payments_amount,
        coalesce(sum(case transaction_subtype when 'loan_received' then amount when 'loan_repayment' then -amount end)
          filter (where is_cash and status = 'completed'), 0) as loans_outstanding,
        count(*) filter (where is_expense and status = 'pending') as pending_expenses_count
      from transactions, lateral (select transaction_type in ('receipt', 'payment') as is_cash) kind
      where company_id = p_company_id and (status = 'pending' or transaction_subtype in ('loan_received', 'loan_repayment'))
    ),
    receivable as (
      select coalesce(sum(balance_due), 0) as receivables_outstanding, count(*) filter (where is_late) as invoices_overdue_count,
        coalesce(sum(balance_due) filter (where is_late), 0) as invoices_overdue_amount
      from (
        select balance_due, internal.invoice_is_late(status, due_date, today) as is_late
        from invoices where company_id = p_company_id and internal.invoice_counts(status)
          and (balance_due <> 0 or status in ('overdue', 'unpaid', 'partial'))
      ) owed
    ),
    payable as (
      select coalesce(sum(total_amount - amount_paid), 0) as payables_outstanding,
        count(*) filter (where status = 'overdue' or due_date < today) as bills_overdue_count
      from vendor_bills where company_id = p_company_id and status in ('unpaid', 'partial', 'overdue')
    )
    select to_jsonb(cash) || to_jsonb(receivable) || to_jsonb(payable) || to_jsonb(waiting) from cash, receivable, payable, waiting
  );
end $$;
