-- A customer's order figures follow the orders; cancelled ones don't count.

create function count_customer_orders() returns trigger language plpgsql as $$
begin
  update customers
  set (total_orders, total_spent, last_order_date) = (
    select count(*), coalesce(sum(grand_total), 0), max(order_date)
    from sales_orders
    where customer_id = customers.id and status <> 'cancelled'
  )
  where id in (old.customer_id, new.customer_id);
  return null;
end $$;
create trigger count_customer_orders
  after insert or delete or update of customer_id, status, grand_total, order_date on sales_orders
  for each row execute function count_customer_orders();
