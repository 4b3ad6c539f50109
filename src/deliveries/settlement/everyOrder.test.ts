/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import { setCompanyContext } from '@/app/backend/client';
import type { SalesOrderRecord } from '@/quotes/orders/orderRecords';
import { updateOrderStatus } from '@/quotes/orders/orders';
import { assignDriverToDeliveries, fetchAssignableDeliveries } from '../dispatch/dispatch';
import { markDeliveryFailed, startDelivery } from '../notes/noteChanges';
import { completeDelivery } from '../proof/completeDelivery';
import type { DeliveryNoteItemRecord } from '../records';
import { canAssign } from '../statusRules';
import { noteById } from '../testRows';
import { processCodSettlement } from './settle';
import { fetchDriverUnsettledCollections, fetchUnsettledDrivers } from './unsettledCash';

const TOWARDS_READY = new Map([
  ['draft', 'confirmed'],
  ['on_hold', 'confirmed'],
  ['confirmed', 'processing'],
  ['processing', 'ready'],
]);

async function makeReady(company_id: string) {
  const orders = await sql<SalesOrderRecord>('select * from sales_orders where company_id = $1', [
    company_id,
  ]);
  for (const order of orders) {
    for (let status = order.status; TOWARDS_READY.has(status); ) {
      const next = TOWARDS_READY.get(status) ?? '';
      await updateOrderStatus({ ...order, status }, next);
      status = next as typeof status;
    }
  }
}

/** All but one piece of the note. */
async function withoutOne(noteId: string) {
  const lines = await sql<DeliveryNoteItemRecord>(
    'select * from delivery_note_items where delivery_note_id = $1 order by ordered_quantity desc',
    [noteId],
  );
  return lines.map((line, index) => ({
    item_id: line.id,
    qty_delivered: line.ordered_quantity - (index ? 0 : 1),
  }));
}

/** Drives until nothing is left to deliver. The first stop fails, and the next gets only a part; both have to be sent again. */
async function deliverAll(companyId: string, driverId: string) {
  let stops = 0;
  for (;;) {
    const notes = await fetchAssignableDeliveries(companyId);
    const waiting = notes.filter(({ status }) => canAssign(status)).map(({ id }) => id);
    if (waiting.length) await assignDriverToDeliveries(waiting, driverId);
    for (const deliveryId of waiting) await startDelivery({ deliveryId, driverId, companyId });
    const underWay = await sql<{ id: string }>(
      `select id from delivery_notes where company_id = $1 and status = 'in_transit' order by cod_amount desc, id`,
      [companyId],
    );
    if (!underWay.length) return;
    for (const { id } of underWay) {
      stops++;
      if (stops === 1) {
        await markDeliveryFailed(id, companyId, driverId, 'Customer unavailable');
        continue;
      }
      const partial_delivery = stops === 2;
      await completeDelivery({
        delivery_id: id,
        company_id: companyId,
        driver_id: driverId,
        receiver_name: 'Noor',
        partial_delivery,
        delivered_items: partial_delivery ? await withoutOne(id) : undefined,
        cod_amount: (await noteById(id)).cod_amount,
      });
    }
  }
}

async function settleAll(companyId: string, settledBy: string) {
  for (const { driver_id, total_unsettled } of await fetchUnsettledDrivers(companyId)) {
    const held = await fetchDriverUnsettledCollections(companyId, driver_id);
    await processCodSettlement({
      companyId,
      driverId: driver_id,
      settledBy,
      collectionIds: held.map(({ id }) => id),
      amount: total_unsettled,
      referenceNumber: 'CASH-LAST',
      notes: null,
    });
  }
}

const booksOf = async (companyId: string) =>
  (
    await sql(
      `select (finance_screen_stats($1) ->> 'receivables_outstanding')::numeric as hub,
         (select sum(balance) from get_party_balances($1, 'customer')) as customers, current_balance as chart,
         (select sum(case direction when 'debit' then amount else -amount end) from shadow_ledger_entries where account_id = receivable.id) as ledger,
         (select count(*)::int from sales_orders where company_id = $1 and status not in ('delivered', 'completed', 'cancelled')) as undelivered,
         (select sum(balance_due) from invoices join delivery_notes note on note.sales_order_id in (invoices.sales_order_id, parent_sales_order_id)
            where note.company_id = $1 and delivered_at > now() - interval '1 hour') as not_asked_for,
         (select count(*)::int from operating_companies entity where company_id = $1
            and get_coa_oc_balance(receivable.id, entity.id) <> (select sum(balance_due) from invoices
              where operating_company_id = entity.id and status not in ('draft', 'cancelled', 'refunded'))) as strayed_entities,
         (select sum((metric ->> 'balance')::numeric) from jsonb_array_elements(crm_summary_detail($1, 'payments', '2000-01-01', '2100-01-01') -> 'rows') metric) as crm
       from chart_of_accounts receivable where company_id = $1 and account_code = '1210'`,
      [companyId],
    )
  )[0];

test.each([
  ['oasis', 'bilal', 'yusuf'],
  ['meridian', 'kiran', 'dev'],
])(
  'once %s has delivered every order and settled the cash, all say the same of what is owed',
  async (company, driver, cashier) => {
    const companyId = demoId(`company:${company}`);
    setCompanyContext(companyId);
    await makeReady(companyId);
    await deliverAll(companyId, demoId(`user:${driver}`));
    await settleAll(companyId, demoId(`user:${cashier}`));
    const books = await booksOf(companyId);
    const owed = books?.hub;
    expect(books).toEqual({
      hub: owed,
      customers: owed,
      crm: owed,
      chart: owed,
      ledger: owed,
      undelivered: 0,
      not_asked_for: 0,
      strayed_entities: 0,
    });
  },
);
