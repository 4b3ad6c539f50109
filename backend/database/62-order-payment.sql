-- What an order's invoices say of its payment, whether there is one for the whole order or one for each legal entity.

-- Those that the customer pays, drafts too.
create function internal.invoices_to_pay(p_order_id uuid) returns setof invoices language sql stable as $$
  select * from invoices where (sales_order_id = p_order_id or parent_sales_order_id = p_order_id)
    and (status = 'draft' or internal.invoice_counts(status)) and invoice_type <> 'credit_note'
$$;

-- What is left to pay. Before it is invoiced an order is due in full, unless it is a draft; nothing was agreed then.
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
  -- Of two receipts for two invoices the later one sees what the other has paid.
  perform from sales_orders where id = sold for no key update;
  select case when bool_and(status = 'paid') then 'paid' when bool_or(paid_amount > 0) then 'partial' else 'unpaid' end
  into paid from internal.invoices_to_pay(sold);
  update sales_orders set payment_status = paid, updated_at = now() where id = sold and payment_status <> paid;
  return null;
end $$;

create trigger note_order_payment after insert or update of status, paid_amount on invoices
for each row execute function internal.note_order_payment();
