-- Keeps the number, sum and last date of a customer's orders in `customers` up to date. Cancelled orders don't count.

create function internal.count_customer_orders() returns trigger language plpgsql as $$
declare
  touched uuid[];
begin
  if tg_op = 'UPDATE' then
    select array_agg(customer) into touched
    from earlier join changed using (id) cross join lateral unnest(array[earlier.customer_id, changed.customer_id]) customer
    where (earlier.customer_id, earlier.status, earlier.grand_total, earlier.order_date)
      is distinct from (changed.customer_id, changed.status, changed.grand_total, changed.order_date);
  else
    select array_agg(distinct customer_id) into touched from changed;
  end if;
  -- Locks them, so that of two orders at once the second counts the first one too.
  perform from customers where id = any (touched) order by id for no key update;
  update customers
  set (total_orders, total_spent, last_order_date) = (
    select count(*), coalesce(sum(grand_total), 0), max(order_date)
    from sales_orders
    where customer_id = customers.id and internal.order_counts(status)
  )
  where id = any (touched);
  return null;
end $$;

create trigger count_added_orders after insert on sales_orders
  referencing new table as changed for each statement execute function internal.count_customer_orders();
create trigger count_changed_orders after update on sales_orders
  referencing old table as earlier new table as changed for each statement execute function internal.count_customer_orders();
create trigger count_removed_orders after delete on sales_orders
  referencing old table as changed for each statement execute function internal.count_customer_orders();
