-- A customer's order figures follow the orders; cancelled ones don't count.

create function count_orders_of(p_customer_id uuid) returns void language sql as $$
  update customers c
  set total_orders = o.orders, total_spent = o.spent, last_order_date = o.latest
  from (
    select count(*) as orders, coalesce(sum(grand_total), 0) as spent, max(order_date) as latest
    from sales_orders
    where customer_id = p_customer_id and status <> 'cancelled'
  ) o
  where c.id = p_customer_id
$$;

create function count_customer_orders() returns trigger language plpgsql as $$
begin
  if tg_op <> 'INSERT' then
    perform count_orders_of(old.customer_id);
  end if;
  if tg_op = 'INSERT' or tg_op = 'UPDATE' and new.customer_id is distinct from old.customer_id then
    perform count_orders_of(new.customer_id);
  end if;
  return null;
end $$;
create trigger count_customer_orders
  after insert or delete or update of customer_id, status, grand_total, order_date on sales_orders
  for each row execute function count_customer_orders();
