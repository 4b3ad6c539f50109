/*
 * Orders three beds from a new supplier and takes them into stock through the employees' screens,
 * with SQL checking the tasks, quantities and photos. `receiveBeds` looks the purchase order up by
 * the supplier's name, so `orderBeds` must have finished first. The first delivery brings two
 * beds, of which one is rejected; the second brings the two still missing. Each delivery is
 * interrupted at its commit request, once before it is sent and once before the answer arrives,
 * and must still be booked exactly once.
 */
import { sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { restartApp } from '../support/app';
import { chooseFile } from '../support/files';
import { cutNetwork } from '../support/network';
import { button, enter, openTool, openWork, press, sees, told } from '../support/taps';
import { typeInto } from '../support/typing';
import { BED, SUPPLIER } from './sale';

/** The purchaser finds the beds in her queue, and orders them from a new supplier. */
export async function orderBeds(farah: Page) {
  await openTool(farah, 'Suppliers');
  await press(farah, 'Add supplier');
  await enter(farah, 'Supplier Name', SUPPLIER);
  await press(farah, 'Create Supplier');
  await told(farah, 'Success');
  // The supplier has to be in the list before the purchase order can select it.
  await button(farah, /Aaltra Beds/).waitFor();

  await openTool(farah, 'Purchase Orders');
  await press(farah, 'New purchase order');
  // The button is held for 700 ms, a long press, which selects the bed; the next button then
  // counts one selected item.
  await button(farah, new RegExp(BED)).click({ delay: 700 });
  await press(farah, 'Create PO (1)', /^Select Supplier/, /^Aaltra Beds/, 'Create Purchase Order', 'OK');
  await press(farah, /Aaltra Beds/, 'Send to Supplier', 'Send');
  await sees(farah, 'Purchase order sent to supplier');
  await press(farah, 'OK');
}

/**
 * Picks out the request that writes the delivery, so that `cutNetwork` strikes there and not at
 * some other request of the screen.
 */
const isCommit = (request: string) => request === 'POST rpc/commit_writes';

/**
 * Tries to go on without a photo first, to see that it is demanded. It stops at the confirmation:
 * the caller presses 'Submit' itself, after preparing the network cut.
 */
async function addPhoto(tariq: Page) {
  await press(tariq, 'CONTINUE TO EVIDENCE');
  await sees(tariq, 'Photo of the delivered goods is required by this capability');
  await press(tariq, 'Add photo');
  await chooseFile(button(tariq, 'Choose from Library'));
  await press(tariq, 'SUBMIT GRN');
}

/** The beds arrive in two deliveries, one and two, and both are inspected and approved. */
export async function receiveBeds(tariq: Page) {
  const [order] = await sql<{ id: string; po_number: string }>(
    'select purchase.id, po_number from purchase_orders purchase join suppliers on suppliers.id = supplier_id where name = $1',
    [SUPPLIER],
  );
  // Reads the open tasks of all receipts of this order afresh at each call. They are sorted by
  // name, so the checks don't depend on which task was created first.
  const openTasks = async () =>
    (
      await sql<{ work: string }>(
        `select metadata ->> 'capability' as work from tasks join goods_receipts receipt on receipt.id = entity_id
         where purchase_order_id = $1 and tasks.status = 'todo' order by 1`,
        [order?.id],
      )
    ).map(({ work }) => work);

  await openTool(tariq, 'Receiving');
  await press(tariq, /Aaltra Beds/, 'Jebel Ali Warehouse', 'CONTINUE');
  await typeInto(tariq.getByLabel(new RegExp(`^Received of ${BED}`)), '2');
  await press(tariq, 'VERIFY ITEMS');
  await tariq.goBack();
  // The count of 2 is not typed again after going back. One press on 'Less' leaves one bed
  // accepted and one rejected, and a rejection needs a reason before the evidence step opens.
  await press(tariq, 'VERIFY ITEMS', new RegExp(`^Less Accepted of ${BED}`), 'CONTINUE TO EVIDENCE');
  await sees(tariq, 'Rejection reason required');
  await press(tariq, 'OK');
  await typeInto(tariq.getByPlaceholder('Rejection reason (required)'), 'Torn cover');

  // The app is ended before the delivery is sent. The receipt is still a draft, with its counts and its photo.
  await addPhoto(tariq);
  const silence = await cutNetwork(tariq, 'before it is sent', isCommit);
  await press(tariq, 'Submit');
  // Waiting for the hit makes sure that the submit had got as far as its request when the app is
  // ended.
  await silence.hit;
  await restartApp(tariq);
  silence.restore();
  await openTool(tariq, 'Receiving');
  await press(tariq, /Quality Inspection/, /Aaltra Beds.*pending QA/);
  // The unsent receipt shows up under inspection but can't be inspected yet.
  await sees(tariq, 'Still a draft');
  await press(tariq, /^Back/);
  await openTool(tariq, 'Receiving');
  // Neither the counts, the reason nor the photo is entered again, so the resumed draft must have
  // kept them.
  await press(tariq, /Aaltra Beds.*Resume/, 'VERIFY ITEMS', 'CONTINUE TO EVIDENCE', 'SUBMIT GRN', 'Submit');
  await sees(tariq, 'Receipt status: partial');
  // The first receipt waits for inspection, and the rest of the order has a task of its own.
  expect(await openTasks()).toEqual(['inspect_goods', 'receive_goods']);
  await press(tariq, 'DONE');

  // The task leads to the rest of the order. The answer to the delivery gets lost.
  await openWork(tariq, `Receive the rest of ${order?.po_number}`);
  await press(tariq, /Receive Goods/, 'Jebel Ali Warehouse', 'CONTINUE');
  // A second delivery so soon could be the first one entered twice, so the app asks before it
  // starts another.
  await told(tariq, 'has brought goods of this order into stock since yesterday', 'Start Another');
  // Three were ordered and one was accepted, so two are open: the rejected bed still has to be
  // delivered.
  await press(tariq, 'Receive all 2', 'VERIFY ITEMS');
  await addPhoto(tariq);
  const gap = await cutNetwork(tariq, 'before its answer arrives', isCommit);
  await press(tariq, 'Submit');
  await gap.hit;
  gap.restore();
  await sees(tariq, 'GRN submitted');
  await sees(tariq, 'Receipt status: Pending QC');
  // There is one inspection for each delivery. A third would mean that the lost answer had led to
  // a second booking, and 'receive_goods' is gone because nothing is left to receive.
  expect(await openTasks()).toEqual(['inspect_goods', 'inspect_goods']);

  await press(tariq, 'DONE', /Quality Inspection/, /Aaltra Beds.*pending QA/, 'Complete Inspection');
  await press(tariq, 'OK', 'Approve GRN', 'Approve', 'OK');
  await button(tariq, /Completed.*Aaltra Beds/).waitFor();
  await press(tariq, /Aaltra Beds.*pending QA/, 'Complete Inspection', 'OK', 'Approve GRN', 'Approve');
  await sees(tariq, 'The receipt is now billable.');

  // Each approved receipt leaves one bill to create; `billReceipts` later works through both.
  expect(await openTasks()).toEqual(['create_vendor_bill', 'create_vendor_bill']);
  // 1 + 2 accepted beds make 3, and the rejected one is not counted. The customer's order line
  // must show the same 3 as the purchase line it is tied to.
  expect(
    await sql(
      `select purchase.status, currency, line.status as line_status, received_quantity, sold.received_qty, goods_received
       from purchase_orders purchase join purchase_order_items line on line.purchase_order_id = purchase.id
       join sales_order_items sold on sold.purchase_order_item_id = line.id where purchase.id = $1`,
      [order?.id],
    ),
  ).toEqual([
    {
      status: 'received',
      currency: 'AED',
      line_status: 'received',
      received_quantity: 3,
      received_qty: 3,
      goods_received: true,
    },
  ]);
  // The first delivery splits into 1 accepted and 1 rejected, the second into 2 and 0. One photo
  // each shows that resuming the draft did not store its photo twice.
  expect(
    await sql(
      `select status, qa_status, accepted_qty, rejected_qty, tax_percent,
         (select count(*) from grn_documents where goods_receipt_id = receipt.id) as photos
       from goods_receipts receipt join goods_receipt_items on goods_receipt_id = receipt.id
       where purchase_order_id = $1 order by receipt.created_at`,
      [order?.id],
    ),
  ).toEqual([
    { status: 'approved', qa_status: 'partial', accepted_qty: 1, rejected_qty: 1, tax_percent: 5, photos: 1 },
    { status: 'approved', qa_status: 'passed', accepted_qty: 2, rejected_qty: 0, tax_percent: 5, photos: 1 },
  ]);
  await press(tariq, 'OK');
}
