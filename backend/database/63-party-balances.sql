-- What each customer owes: what was sold or paid back to them, less what they paid. Negative while they have paid ahead.
-- A sale counts by its invoices, until there are any by its order, and never by the journal that the office books later.
create function get_party_balances(p_company_id uuid, p_party text, p_party_ids uuid[] default null, p_as_of date default null)
returns table (party_id uuid, balance numeric) language plpgsql stable set plan_cache_mode = force_custom_plan as $$
begin
  if p_party is distinct from 'customer' then
    raise exception 'Balances are kept for customers only';
  end if;
  return query
  with entries (customer, day, amount) as (
    select customer_id, coalesce(invoice_date, created_at::date),
      case invoice_type when 'credit_note' then -abs(total) else total - waived_amount end
    from invoices
    where company_id = p_company_id and internal.invoice_counts(status)
    union all
    select customer_id, order_date, grand_total
    from sales_orders sale
    where company_id = p_company_id and internal.order_counts(status) and status <> 'draft'
      and not exists (select from invoices where sales_order_id = sale.id and status not in ('draft', 'cancelled'))
      and not exists (select from invoices where parent_sales_order_id = sale.id and status not in ('draft', 'cancelled'))
    union all
    select customer_id, transaction_date,
      case transaction_type when 'receipt' then -amount when 'payment' then amount
        else coalesce(nullif(withdrawal_amount - deposit_amount, 0), amount) end
    from transactions
    where company_id = p_company_id and status not in ('cancelled', 'reversed')
      and (transaction_type in ('receipt', 'payment')
        or transaction_type = 'journal' and invoice_id is null and sales_order_id is null)
    union all
    -- Cash paid to a driver counts from the doorstep, until its receipt takes its place.
    select invoice.customer_id, payment.payment_date, -payment.amount
    from payments payment join invoices invoice on invoice.id = payment.invoice_id
    where invoice.company_id = p_company_id and payment.is_cod_payment and payment.status = 'completed'
      and not exists (
        select from transactions receipt
        where receipt.customer_id = invoice.customer_id and receipt.reference_number = payment.reference_number
          and receipt.transaction_type = 'receipt' and receipt.status not in ('cancelled', 'reversed')
      )
  )
  select customer, sum(amount) from entries
  where customer is not null and (p_party_ids is null or customer = any (p_party_ids)) and (p_as_of is null or day <= p_as_of)
  group by customer;
end $$;
