/*
 * Takes supplier documents through the running app by taps and then compares the database with
 * what was typed. An uploaded invoice goes through review and correction to a posted bill, a
 * scanned link ties a photo to a capture session, and an unpaid bill opens the payment form. Test
 * subjects are mostly looked up as the newest matching row, so each lookup depends on what was
 * written just before it. The apps stay open until the last test has ended.
 */
import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import { setting } from '@/app/settings';
import { closeApps, openApp } from './support/app';
import { holdCode, takeCodeAway } from './support/camera';
import { chooseFile } from './support/files';
import { cutNetwork } from './support/network';
import { openRoute } from './support/routes';
import { button, enter, press, sees, told } from './support/taps';

afterAll(closeApps);

const OASIS = demoId('company:oasis');

/**
 * Hands back the first row and drops the others, so the query's order decides which one a test
 * works on. An empty result throws with the query text, which stops the test here instead of at
 * some later undefined field.
 */
async function row<Row>(text: string, params: unknown[] = []) {
  const [found] = await sql<Row>(text, params);
  if (!found) throw new Error(`No row: ${text}`);
  return found;
}

/** The dearest of the receipts that wait for a bill. */
const billableReceipt = () =>
  row<{ id: string; grn_number: string }>(
    `select receipt.id, grn_number from goods_receipts receipt join goods_receipt_items line on line.goods_receipt_id = receipt.id
     where receipt.company_id = $1 and status = 'approved' and vendor_bill_id is null group by 1 order by sum(line_total) desc`,
    [OASIS],
  );

test('a sample invoice is captured, followed live, corrected and posted', async () => {
  // Read before anything is posted, because the query looks for receipts that have no bill yet.
  // The id picks the sample picture, and the GRN number is compared at the very end.
  const receipt = await billableReceipt();
  const sample = await fetch(`${setting('supabaseUrl')}/sample-invoices/${receipt.id}.png`);
  const nadia = await openApp('nadia');
  await nadia.context().grantPermissions(['camera']);
  await openRoute(nadia, 'DocumentInbox');
  await press(nadia, 'Capture document');
  await chooseFile(button(nadia, 'Choose from library'), {
    name: 'invoice.png',
    mimeType: 'image/png',
    buffer: Buffer.from(await sample.arrayBuffer()),
  });
  await press(nadia, 'Upload');
  await told(nadia, 'Document Uploaded', 'Go to Inbox');
  // The upload notice has been answered by now, so the newest row is this upload.
  const { id, file_name } = await row<{ id: string; file_name: string }>(
    'select * from document_uploads order by created_at desc',
  );
  // The lookahead passes over a button such as "Delete …" that carries the same file name.
  await press(nadia, new RegExp(`^(?!Delete).*${file_name}`));
  await press(nadia, 'Edit document');
  // Typed before the live change below arrives. The posted bill must still hold this number, so
  // the update may not overwrite an open edit.
  await enter(nadia, 'Document #', 'SI-CORRECTED');

  // Only the channel can bring this: a document in review is not polled.
  await sql('update document_uploads set confidence_score = 0.874 where id = $1', [id]);
  await sees(nadia, '87% Confidence');
  // The shape is right but the day does not exist, so a check of the pattern alone would leave the
  // button enabled.
  await enter(nadia, 'Date', '2026-02-30');
  expect(await button(nadia, 'Save & Approve').isDisabled()).toBe(true);
  await enter(nadia, 'Date', '2026-04-03');
  await press(nadia, 'Save & Approve');
  await told(nadia, 'Success');
  await press(nadia, new RegExp(`^(?!Delete).*${file_name}`));
  await press(nadia, 'Edit First');
  await enter(nadia, 'Description', 'Corrected line');
  await press(nadia, 'Save & Post');
  expect(await told(nadia, 'Post to ERP', 'Post')).toContain('SI-CORRECTED');
  expect(await told(nadia, 'Success')).toContain(`Linked to GRN: ${receipt.grn_number}`);
  // The join finds the bill through its corrected line, so one result shows that the header and
  // the line were both stored.
  expect(
    await sql(
      `select supplier_invoice_number, bill_date from vendor_bills bill join vendor_bill_items on vendor_bill_id = bill.id
       where document_id = $1 and description = 'Corrected line'`,
      [id],
    ),
  ).toEqual([{ supplier_invoice_number: 'SI-CORRECTED', bill_date: '2026-04-03' }]);
});

test('a capture link reaches its session, and a stamp that is lost is told and repeated alone', async () => {
  const session = demoId('capture session');
  const tariq = await openApp('tariq');
  await tariq.context().grantPermissions(['camera']);
  const documents = () => sql<{ id: string }>('select id from document_uploads order by created_at desc');
  // Taken before the upload, to be compared with the list afterwards.
  const before = await documents();
  await openRoute(tariq, 'QRScanner');
  holdCode(`vorka://capture?session=${session}&company=${OASIS}`);
  await button(tariq, 'Take photo').waitFor();
  takeCodeAway();
  await press(tariq, 'Take photo');
  // The document's row goes first, and the stamp after it.
  let commits = 0;
  // The counter rises for commit_writes alone, as && stops at other requests. The first write
  // gives 1 > 1 and passes; the second gives 2 > 1 and is cut.
  const gap = await cutNetwork(
    tariq,
    'before it is sent',
    (request) => request === 'POST rpc/commit_writes' && ++commits > 1,
  );
  await press(tariq, 'Upload');
  await gap.hit;
  await sees(tariq, 'Not sent to your computer');
  gap.restore();
  await press(tariq, 'Try Again');
  await told(tariq, 'Sent to your computer', 'Done');
  // Newest first, so the added document stands at the head. Had the retry uploaded it again, the
  // rest would be one longer than before.
  const [added, ...rest] = await documents();
  expect(rest).toEqual(before);
  expect(await row('select status, document_id from capture_sessions where id = $1', [session])).toEqual({
    status: 'captured',
    document_id: added?.id,
  });
});

test('an open bill leads to the payment form, which also names a supplier who has been deactivated', async () => {
  const { bill_number, supplier_id } = await row<{ bill_number: string; supplier_id: string }>(
    "select * from vendor_bills where company_id = $1 and status = 'unpaid' order by created_at desc",
    [OASIS],
  );
  // Done before Farah's app opens, so what she loads already has the supplier as inactive.
  const { name } = await row<{ name: string }>(
    "update suppliers set status = 'inactive' where id = $1 returning name",
    [supplier_id],
  );
  const farah = await openApp('farah');
  await openRoute(farah, 'VendorBills');
  await press(farah, new RegExp(bill_number), 'Record Payment');
  await farah.waitForURL('**/RecordPayment');
  await button(farah, `Supplier *: ${name}`).waitFor();
});
