/*
 * Adds a reaction and a comment from two colleagues to recent orders of one demo company. The
 * orders must already be stored, because a single statement for each colleague picks them and
 * writes both rows.
 */
import type { Database } from '../../server/postgres/database';
import { demoId } from '../ids';

/**
 * The position matters: it sets how late each one reacts and to how many orders.
 */
const REMARKS = [
  ['khalid', 'Well done. Please confirm the delivery slot with the customer.'],
  ['layla', 'Lovely choice. Let us ask for a review once it is delivered.'],
] as const;

/** The manager and the owner have noticed the sales of the last days. */
export async function seedFeed(db: Database) {
  // Place 0 takes three orders, 30% of the way from their creation to now; place 1 takes one, at
  // 60%. For an order ten hours old that means three and six hours after it was made. Postgres
  // runs the insert in liked although the main statement never reads from it.
  for (const [place, [login, remark]] of REMARKS.entries())
    await db.query(
      `with sale as (
         select company_id, id::text, created_at + (now() - created_at) * $4 as noticed from sales_orders
         where company_id = $1 and status in ('confirmed', 'processing', 'ready') and created_at < now()
         order by order_date desc, created_at desc limit $5
       ), liked as (
         insert into assistant.reactions (company_id, subject_type, subject_id, user_id, kind)
         select company_id, 'sales_order', id, $2, 'appreciate' from sale
       )
       insert into assistant.comments (company_id, subject_type, subject_id, user_id, content, created_at)
       select company_id, 'sales_order', id, $2, $3, noticed from sale`,
      [demoId('company:oasis'), demoId(`user:${login}`), remark, 0.3 * (place + 1), 3 - 2 * place],
    );
}
