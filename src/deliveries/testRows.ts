/*
 * Sets up the database for delivery tests and reads back what a delivery left there. `openDepot`
 * must run first: it makes the company and its people, and returns the ids along with helpers
 * bound to them. A test then makes notes, submits a `proof`, and compares `outcomeOf` with
 * `DELIVERED_AND_PAID_ONCE`.
 */
import { insert, sql } from '@backend/testing/rows';
import { setCompanyContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import type { PodSubmission } from './proof/podStore';
import type { DeliveryNoteRecord } from './records';

/** A signed-in company with two drivers and two cashiers, for tests. */
export async function openDepot() {
  // Fresh ids on each call keep one depot's rows apart from another's in the same database.
  const [companyId, customerId, driverId, otherDriverId, cashierId, otherCashierId] = [
    newId(),
    newId(),
    newId(),
    newId(),
    newId(),
    newId(),
  ];
  const company_id = companyId;
  await insert('companies', [{ id: companyId, company_name: 'Oasis', timezone: 'Asia/Dubai' }]);
  await insert('customers', [
    {
      id: customerId,
      company_id,
      name: 'Noor Haddad',
      address: 'Palm Tower',
      latitude: 25.1,
      longitude: 55.1,
    },
  ]);
  const people = {
    'Bilal Khan': driverId,
    'Imran Malik': otherDriverId,
    'Yusuf Rahman': cashierId,
    'Mona Youssef': otherCashierId,
  };
  // The address is built from the id, so it stays unique though the names repeat from depot to
  // depot.
  await insert(
    'users',
    Object.entries(people).map(([name, id]) => ({ id, company_id, name, email: `${id}@oasis.example` })),
  );
  setCompanyContext(companyId);

  /** Plain notes of the driver, without an order. */
  async function notes(...columns: Partial<DeliveryNoteRecord>[]): Promise<string[]> {
    // `given` is spread last, so a test can replace any default, such as the driver or the id. The
    // ids come back in the order of the arguments.
    const rows = columns.map((given) => ({
      id: newId(),
      company_id,
      customer_id: customerId,
      driver_id: driverId,
      ...given,
    }));
    await insert('delivery_notes', rows);
    return rows.map(({ id }) => id);
  }

  /** The note of an order of three chairs for 1,500 that has become ready, with the driver on his way. */
  async function noteInTransit(): Promise<DeliveryNoteRecord> {
    const id = newId();
    await insert('sales_orders', [
      { id, company_id, order_number: id, customer_id: customerId, status: 'processing', grand_total: 1500 },
    ]);
    await insert('sales_order_items', [{ company_id, order_id: id, name: 'Chair', quantity: 3 }]);
    // The order is inserted as 'processing' and only then updated, because the note comes from the
    // change to 'ready'. Nothing here inserts one; the next statement finds it by its order.
    await sql(`update sales_orders set status = 'ready' where id = $1`, [id]);
    const [note] = await sql<DeliveryNoteRecord>(
      `update delivery_notes set status = 'in_transit', driver_id = $2 where sales_order_id = $1 returning *`,
      [id, driverId],
    );
    return note as DeliveryNoteRecord;
  }

  // The defaults fit the order of `noteInTransit`: its whole 1,500 collected in cash and nothing
  // left undelivered. `more` comes last and overrides them.
  const proof = (deliveryId: string, more?: Partial<PodSubmission>): PodSubmission => ({
    companyId,
    driverId,
    deliveryId,
    deliveryNumber: 'DN-1',
    partialDelivery: false,
    items: null,
    receiverName: 'Noor',
    codRequired: true,
    codCollected: true,
    codAmount: 1500,
    codPaymentMethod: 'cash',
    signatureDataUrl: null,
    photoLocalUris: [],
    ...more,
  });

  return { companyId, driverId, otherDriverId, cashierId, otherCashierId, notes, noteInTransit, proof };
}

export type Depot = Awaited<ReturnType<typeof openDepot>>;

export const noteById = async (id: string) =>
  (
    await sql<DeliveryNoteRecord>('select * from delivery_notes where id = $1', [id])
  )[0] as DeliveryNoteRecord;

/** What a delivery has left in the books. */
export async function outcomeOf(noteId: string) {
  // The joins are inner, so a note without an invoice or an order gives undefined. The count is
  // cast to int because Postgres counts in bigint, which drivers commonly hand over as a string.
  const [outcome] = await sql(
    `select note.status, cod_collected_amount as collected, invoice.paid_amount as paid, sold.payment_status, sold.status as order_status,
       (select count(*)::int from payments where invoice_id = invoice.id) as payments,
       (select sum(quantity_delivered) from sales_order_items where order_id = sold.id) as delivered
     from delivery_notes note join invoices invoice on invoice.id = invoice_id join sales_orders sold on sold.id = note.sales_order_id
     where note.id = $1`,
    [noteId],
  );
  return outcome;
}

/**
 * The outcome for the note of `noteInTransit`: three chairs, 1,500 paid. `payments: 1` is what
 * catches a proof booked twice.
 */
export const DELIVERED_AND_PAID_ONCE = {
  status: 'delivered',
  collected: 1500,
  paid: 1500,
  payment_status: 'paid',
  order_status: 'delivered',
  payments: 1,
  delivered: 3,
};
