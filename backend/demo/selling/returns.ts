/*
 * Derives returns from the delivered and completed orders of all companies in a single statement,
 * so the orders and their lines must be there first.
 */
import type { Database } from '../../server/postgres/database';

/** One piece of about every sixth delivered order came back within two weeks. None was paid back: the books are not touched. */
export async function seedReturns(db: Database) {
  // A hash of the order id replaces the draw, and its divisions serve separate choices. A luck of
  // 36 is divisible by 6 and is kept; 36 / 6 % 3 = 0 picks "exchange" with its matching reason; 36
  // / 18 % 5 = 2 means approved, unless the order is under 45 days old and still pending. Orders
  // are at least 14 days old, so a return on day 13 is never in the future.
  await db.exec(`
    with brought_back as (
      select distinct on (o.id) o.company_id, o.customer_id, o.order_number, line.name,
        round(line.final_price / line.quantity, 2) as value, abs(hashtext(o.id || 'brought back')) as luck, o.order_date
      from sales_orders o join sales_order_items line on line.order_id = o.id
      where o.status in ('delivered', 'completed') and o.customer_id is not null and o.order_date <= current_date - 14
        and line.quantity > 0
      order by o.id, line.final_price, line.name
    )
    insert into returns (company_id, customer_id, return_number, return_type, reason, return_value, status, return_date, created_at)
    select company_id, customer_id,
      'RET-' || to_char(row_number() over (partition by company_id order by order_date, order_number), 'FM00000'),
      (array['exchange', 'damaged_goods', 'warranty_repair'])[luck / 6 % 3 + 1],
      name || (array[': other colour wanted', ': scratched on arrival', ': loose joint'])[luck / 6 % 3 + 1], value,
      case when order_date > current_date - 45 then 'pending' when luck / 18 % 5 = 0 then 'rejected' else 'approved' end,
      order_date + 13, order_date + interval '13 days 8 hours'
    from brought_back where luck % 6 = 0`);
}
