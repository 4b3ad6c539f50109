-- One invoice for each legal entity that sells a part of an order, and what each entity turns over.

create table invoice_splits (
  company_id uuid not null references companies on delete cascade,
  sales_order_id uuid primary key references sales_orders on delete cascade
);

-- Called again it does nothing: a legal entity whose share has an invoice gets no second one.
create function split_order_to_invoices(p_sales_order_id uuid) returns void language plpgsql as $$
declare
  sale sales_orders;
  share record;
  prefix text := 'INV-' || extract(year from current_date) || '-';
begin
  select * into sale from sales_orders where id = p_sales_order_id for no key update;
  if not found or sale.status = 'cancelled' then
    raise exception 'Sales order not found or cancelled';
  elsif not exists (select from sales_order_items where order_id = sale.id) then
    raise exception 'No items found for sales order';
  elsif exists (select from invoices where sales_order_id = sale.id and parent_sales_order_id is null and status <> 'cancelled') then
    raise exception 'This order is already invoiced as a whole';
  end if;

  for share in
    select operating_company_id, sum(taxable_amount + discount_amount) as subtotal, sum(discount_amount) as discount,
      sum(tax_amount) as tax, sum(final_price) as total
    from sales_order_items line
    where order_id = sale.id and not exists (
      select from invoices where parent_sales_order_id = sale.id and status <> 'cancelled'
        and operating_company_id is not distinct from line.operating_company_id)
    group by operating_company_id order by operating_company_id
  loop
    insert into invoices (company_id, invoice_number, invoice_date, parent_sales_order_id, customer_id, customer_name,
      subtotal, discount_amount, tax_amount, total, status, operating_company_id, gstin, place_of_supply, created_by)
    select sale.company_id,
      case when entity.id is not null then generate_oc_invoice_number(entity.id) else (
        select prefix || to_char(coalesce(max(substr(invoice_number, length(prefix) + 1)::bigint), 0) + 1, 'FM999999900000')
        from invoices where company_id = sale.company_id and invoice_number ~ ('^' || prefix || '[0-9]{1,11}$')) end,
      sale.order_date, sale.id, sale.customer_id, (select name from customers where id = sale.customer_id),
      share.subtotal, share.discount, share.tax, share.total, case when share.total < 0.005 then 'paid' else 'unpaid' end,
      entity.id, entity.gstin, entity.state, coalesce(sale.sales_representative_id, sale.created_by)
    from (select) one left join operating_companies entity on entity.id = share.operating_company_id;
  end loop;

  insert into invoice_splits (company_id, sales_order_id) values (sale.company_id, sale.id) on conflict do nothing;
end $$;

-- By month. A financial year begins in April and reads "2025-26".
create view operating_company_turnover as
select company_id, operating_company_id, period_start,
  to_char(period_start - interval '3 months', 'YYYY-') || to_char(period_start + interval '9 months', 'YY') as financial_year,
  sum(total) as turnover
from invoices cross join lateral (select date_trunc('month', invoice_date)::date as period_start) period
where operating_company_id is not null and invoice_date is not null
  and internal.invoice_sells(status, invoice_type)
group by company_id, operating_company_id, period_start;

create view operating_company_dashboard as
select entity.id, entity.company_id, entity.name, entity.code, entity.gstin, entity.is_default, entity.is_active,
  entity.annual_turnover_limit, invoiced.turnover as current_fy_turnover,
  case when invoiced.turnover > entity.annual_turnover_limit then 'exceeded'
    when invoiced.turnover * 100 >= entity.annual_turnover_limit * entity.turnover_warning_threshold then 'warning'
    else 'ok' end as threshold_status
from operating_companies entity
cross join lateral (
  select coalesce(sum(turnover), 0) as turnover from operating_company_turnover
  where operating_company_id = entity.id and period_start >= internal.fiscal_year_start()
) invoiced;
