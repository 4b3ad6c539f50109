/*
 * Writes the delivery notes of both companies: past ones straight from delivered orders, then open
 * ones for the orders still waiting, part of which are given to drivers. The SQL constants are the
 * steps for past notes, and seedFleet runs them in a fixed order because each reads what an
 * earlier one wrote. Orders, invoices, payments and customers must be in the database before. At
 * the end a few oasis notes are changed by their known ids to show a day in progress.
 */
import type { Database } from '../../server/postgres/database';
import { day, moment } from '../days';
import { demoId } from '../ids';

/** With the stops that each driver has been given for today. */
const FLEETS = [
  { company: 'oasis', ids: '', cashier: 'yusuf', stops: { bilal: 4, imran: 3 } },
  { company: 'meridian', ids: 'meridian:', cashier: 'dev', stops: { kiran: 1 } },
];

/** What has been delivered, with the cash that the books say was paid at the door. */
const PAST_NOTES = `
  with brought as (
    select distinct on (o.id) o.*, invoice.id as invoice_id, invoice.invoice_number, cash.amount, cash.payment_date,
      ($2::uuid[])[abs(hashtext(o.id::text)) % cardinality($2::uuid[]) + 1] as driver,
      coalesce(receipt.created_at, least(o.created_at + interval '5 days', now() - interval '1 day')) as at
    from sales_orders o join invoices invoice on o.id in (invoice.sales_order_id, invoice.parent_sales_order_id)
    left join payments cash on cash.invoice_id = invoice.id
    left join transactions receipt on receipt.company_id = $1 and receipt.reference_number = cash.reference_number
    where o.company_id = $1 and o.status in ('delivered', 'completed', 'partial_delivery')
    order by o.id, cash.amount, invoice.id
  )
  insert into delivery_notes (id, company_id, dn_number, customer_id, sales_order_id, invoice_id, invoice_number, driver_id, status,
    delivery_date, shipping_address, customer_lat, customer_lng, started_at, started_by, delivered_at, receiver_name,
    cod_required, cod_amount, cod_collected, cod_collected_amount, cod_collected_at, cod_collected_by, cod_payment_method, created_at)
  select md5('note' || brought.id)::uuid, $1, to_char(at, '"DN-"YYYY-') || lpad(row_number() over (order by at, brought.id)::text, 5, '0'),
    customer_id, brought.id, invoice_id, invoice_number, driver,
    case when brought.status = 'partial_delivery' then 'partial' else 'delivered' end, internal.company_day($1, at),
    shipping_address, delivery_lat, delivery_lng, at - interval '40 minutes', driver, at, customers.name, amount is not null,
    coalesce(amount, 0), amount is not null, amount, case when amount is not null then at end,
    case when amount is not null then driver end, case when amount is not null then 'cash' end, at - interval '1 hour'
  from brought join customers on customers.id = customer_id`;

/**
 * Finds the lines through the order of each note. The delivered quantity is that of the order
 * line, so a partial delivery shows less than was ordered.
 */
const PAST_LINES = `
  insert into delivery_note_items (delivery_note_id, sales_order_item_id, product_id, custom_product_id, description, ordered_quantity,
    delivered_quantity)
  select note.id, line.id, product_id, custom_product_id, name, quantity, quantity_delivered
  from delivery_notes note join sales_order_items line on line.order_id = note.sales_order_id where note.company_id = $1`;

/** An update, since these payments are in their invoices already. */
const LINK_PAYMENTS = `
  update payments set delivery_note_id = note.id, collected_by_driver = note.driver_id
  from delivery_notes note where note.company_id = $1 and note.invoice_id = payments.invoice_id and cod_collected`;

/**
 * Past notes are numbered from 1 without gaps, so their count is also the last number used.
 * Without any notes the count still gives one row, holding 0.
 */
const NOTE_SEQUENCE = `
  insert into number_sequences (company_id, sequence_type, current_number)
  select $1, 'delivery_note', count(*) from delivery_notes where company_id = $1`;

/** Each driver still holds his last two collections; the others were settled the day after. */
const SETTLE = `
  with settled as (
    update delivery_notes set cod_settled = true, cod_settled_by = $2, cod_settled_at = least(now(), cod_collected_at + interval '20 hours'),
      cod_settlement_reference = to_char(delivery_date + 1, '"CASH-"YYYYMMDD-') || right(dn_number, 3)
    from (
      select id, row_number() over (partition by driver_id order by cod_collected_at desc, id) as place
      from delivery_notes where company_id = $1 and cod_collected
    ) collected
    where collected.id = delivery_notes.id and place > 2
    returning delivery_notes.*
  )
  insert into cod_settlements (company_id, driver_id, settled_amount, collections_count, reference_number, settled_by, settled_at)
  select $1, driver_id, cod_collected_amount, 1, cod_settlement_reference, $2, cod_settled_at from settled`;

/** Bilal is on his way to his first stop, the other drivers have theirs before them, and the rest waits for the dispatcher. */
export async function seedDeliveries(db: Database) {
  for (const fleet of FLEETS) await seedFleet(db, fleet);
  // Shared by the note and the route, so both start at the same moment.
  const started_at = moment(0, '09:00');
  // Bilal stands first in his fleet and takes from the front of the list, which makes delivery 1
  // his. seedFleet has to be done by then.
  await db.query(
    `update delivery_notes set status = 'in_transit', started_by = driver_id, started_at = $2 where id = $1`,
    [demoId('delivery:1'), started_at],
  );
  await db.insert('driver_routes', [
    {
      company_id: demoId('company:oasis'),
      driver_id: demoId('user:bilal'),
      route_date: started_at.slice(0, 10),
      status: 'in_progress',
      started_at,
    },
  ]);
  // Bilal takes 1 to 4 and imran 5 to 7, so 8 is the first note without a driver. Its date becomes
  // yesterday; with fewer than eight waiting orders the update changes nothing.
  await db.query('update delivery_notes set delivery_date = $2 where id = $1', [
    demoId('delivery:8'),
    day(1),
  ]);
}

/**
 * Finishes the past before opening new notes, so that the lines, the count and the settlement deal
 * with past notes alone.
 */
async function seedFleet(db: Database, { company, ids, cashier, stops }: (typeof FLEETS)[number]) {
  const companyId = demoId(`company:${company}`);
  // The hash of the order id picks the driver: with two drivers the remainder is 0 or 1, and 1 is
  // added because Postgres arrays start at 1.
  await db.query(PAST_NOTES, [companyId, Object.keys(stops).map((login) => demoId(`user:${login}`))]);
  // One after the other, as the three statements read the notes inserted above.
  for (const sql of [PAST_LINES, LINK_PAYMENTS, NOTE_SEQUENCE]) await db.query(sql, [companyId]);
  // Needs the collected amounts on the notes. Of five collections by one driver the oldest three
  // are settled and get a settlement row each.
  await db.query(SETTLE, [companyId, demoId(`user:${cashier}`)]);

  // The ids are made beforehand so that single notes can be named later. They suffice for 200
  // waiting orders; beyond that the array lookup in Postgres gives null.
  const open = Array.from({ length: 200 }, (_, index) => demoId(`${ids}delivery:${index + 1}`));
  // False sorts before true, so orders picked up by the customer come after those with another
  // address. The place in this order decides which prepared id a note gets.
  await db.query(
    `select internal.open_delivery_note(id, ($2::uuid[])[place]) from (
       select id, row_number() over (order by shipping_address = 'Customer pickup', order_number) as place
       from sales_orders where company_id = $1 and status in ('ready', 'partial_delivery') order by place
     ) waiting`,
    [companyId, open],
  );
  // Splice takes the ids out of the list, so no note goes to two drivers. The order of the logins
  // in the fleet decides who gets the first ones.
  for (const [login, count] of Object.entries(stops))
    await db.query('select assign_driver_to_deliveries($1, $2)', [
      demoId(`user:${login}`),
      open.splice(0, count),
    ]);
  // Stop 1 is due at 08:30 plus 90 minutes, 10:00 AM, and stop 2 at 11:30 AM. It must run before
  // seedDeliveries sets the first note to in_transit, since only assigned ones match.
  await db.query(
    `update delivery_notes set estimated_duration_minutes = 40,
       estimated_time = to_char(time '08:30' + route_sequence * interval '90 minutes', 'FMHH12:MI AM')
     where company_id = $1 and status = 'assigned'`,
    [companyId],
  );
}
