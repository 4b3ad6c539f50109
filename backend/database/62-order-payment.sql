-- How much of an order is paid, by its invoices. An order has one invoice, or one for each legal entity that sells a part of
-- it.

-- The invoices of an order that its customer has to pay, drafts included.
create function internal.invoices_to_pay(p_order_id uuid) returns setof invoices language sql stable as $$
  select * from invoices where (sales_order_id = p_order_id or parent_sales_order_id = p_order_id)
    and (status = 'draft' or internal.invoice_counts(status)) and invoice_type <> 'credit_note'
$$;

-- What the customer still has to pay for an order. Without an invoice that is the whole order, and null for a draft, a
-- cancelled or a paid one.
create function internal.order_due(p_order_id uuid) returns numeric language sql stable as $$
  select coalesce((select sum(balance_due) from internal.invoices_to_pay(p_order_id)), (
    select grand_total from sales_orders
    where id = p_order_id and internal.order_counts(status) and status <> 'draft' and payment_status <> 'paid'))
$$;

create function internal.note_order_payment() returns trigger language plpgsql as $$
declare
  sold uuid := coalesce(new.sales_order_id, new.parent_sales_order_id);
  paid text;
begin
  -- Locks the order, so that of two payments at once the second counts the first one's too.
  perform from sales_orders where id = sold for no key update;
  select case when bool_and(status = 'paid') then 'paid' when bool_or(paid_amount > 0) then 'partial' else 'unpaid' end
  into paid from internal.invoices_to_pay(sold);
  update sales_orders set payment_status = paid, updated_at = now() where id = sold and payment_status <> paid;
  return null;
end $$;

create trigger note_order_payment after insert or update of status, paid_amount on invoices
for each row execute function internal.note_order_payment();
