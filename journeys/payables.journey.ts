import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { setting } from '@/app/settings';
import { formatCurrency } from '@/ui/amounts/money';
import { closeApps, openApp } from './support/app';
import { holdCode, takeCodeAway } from './support/camera';
import { chooseFile } from './support/files';
import { cutNetwork } from './support/network';
import { openRoute } from './support/routes';
import { typeInto } from './support/typing';

afterAll(closeApps);

const OASIS = demoId('company:oasis');
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).last();
const press = (page: Page, name: string | RegExp) => button(page, name).click();
const sees = (page: Page, text: string | RegExp) =>
  page.getByText(text).filter({ visible: true }).last().waitFor();
const enter = (page: Page, label: string, text: string) =>
  typeInto(page.getByLabel(label, { exact: true }).last(), text);

/** Reads the alert and answers it. */
async function told(page: Page, title: string, answer = 'OK') {
  const alert = page.getByRole('alertdialog', { name: title });
  const text = await alert.innerText();
  await alert.getByRole('button', { name: answer }).click();
  return text;
}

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

/** What is owed to suppliers by the ledger's lines, and by the account's running balance. */
const payables = () =>
  row<{ ledger: number; chart: number }>(
    `select sum(case direction when 'credit' then amount else -amount end) as ledger, current_balance as chart
     from chart_of_accounts account join shadow_ledger_entries on account_id = account.id
     where account.company_id = $1 and account.account_code = '2110' group by account.id`,
    [OASIS],
  );

test('a receipt becomes a bill, is approved and paid in two parts, and the payables are back where they were', async () => {
  const [farah, nadia] = await Promise.all([openApp('farah'), openApp('nadia')]);
  const receipt = await billableReceipt();
  const before = await payables();
  const { owed } = await row<{ owed: number }>(
    `select sum(total_amount - amount_paid) as owed from vendor_bills where company_id = $1 and status = 'unpaid'`,
    [OASIS],
  );
  const hubShows = async (amount: number) => {
    await openRoute(nadia, 'FinanceHub');
    await button(nadia, /Payables/)
      .getByText(formatCurrency(amount))
      .first()
      .waitFor();
    await nadia.goBack();
  };
  await hubShows(owed);

  await openRoute(farah, 'VendorBills');
  await press(farah, 'Create vendor bill');
  await press(farah, /From Goods Receipt/);
  await press(farah, new RegExp(receipt.grn_number));
  await enter(farah, 'Supplier Invoice Date', '3/4/2026');
  await press(farah, 'Create Bill');
  await sees(farah, 'Enter a real date');
  await enter(farah, 'Supplier Invoice Date', '2026-04-03');
  await press(farah, 'Create Bill');
  expect(await told(farah, 'Bill Created', 'Done')).toContain('created successfully');
  const bill = await row<{ id: string; bill_number: string; total_amount: number }>(
    'select * from vendor_bills where goods_receipt_id = $1',
    [receipt.id],
  );
  const card = new RegExp(`^${bill.bill_number}`);
  const approvers = farah.waitForResponse(/user_roles/);
  await press(farah, card);
  await (await approvers).finished();
  await sees(farah, '3-Way Matching');
  expect(await button(farah, 'Approve').count()).toBe(0);

  await openRoute(nadia, 'VendorBills');
  await press(nadia, card);
  await press(nadia, 'Approve');
  await told(nadia, 'Approve Bill', 'Approve');
  await told(nadia, 'Success');
  await hubShows(owed + bill.total_amount);
  expect(await payables()).toEqual({
    ledger: expect.closeTo(before.ledger + bill.total_amount),
    chart: expect.closeTo(owed + bill.total_amount),
  });

  for (const part of [4000, bill.total_amount - 4000]) {
    await press(nadia, card);
    await press(nadia, 'Record Payment');
    if (part === 4000) await enter(nadia, 'Amount', '4,000');
    await press(nadia, `Record Payment • ${formatCurrency(part)}`);
    await told(nadia, 'Success', 'Done');
  }
  await button(nadia, card).getByText('AED 0.00').waitFor();
  expect(await row('select status, amount_paid from vendor_bills where id = $1', [bill.id])).toEqual({
    status: 'paid',
    amount_paid: bill.total_amount,
  });
  await hubShows(owed);
  expect(await payables()).toEqual(before);
});

test('a sample invoice is captured, followed live, corrected and posted', async () => {
  const receipt = await billableReceipt();
  const sample = await fetch(`${setting('supabaseUrl')}/sample-invoices/${receipt.id}.png`);
  const nadia = await openApp('nadia');
  await openRoute(nadia, 'DocumentInbox');
  await press(nadia, 'Capture document');
  await press(nadia, 'Grant Permission');
  await chooseFile(button(nadia, 'Choose from library'), {
    name: 'invoice.png',
    mimeType: 'image/png',
    buffer: Buffer.from(await sample.arrayBuffer()),
  });
  await press(nadia, 'Upload');
  await told(nadia, 'Document Uploaded', 'Go to Inbox');
  const { id, file_name } = await row<{ id: string; file_name: string }>(
    'select * from document_uploads order by created_at desc',
  );
  await press(nadia, new RegExp(`^(?!Delete).*${file_name}`));
  await press(nadia, 'Edit document');
  await enter(nadia, 'Document #', 'SI-CORRECTED');

  // Only the channel can bring this: a document in review is not polled.
  await sql('update document_uploads set confidence_score = 0.874 where id = $1', [id]);
  await sees(nadia, '87% Confidence');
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
  const documents = () => sql<{ id: string }>('select id from document_uploads order by created_at desc');
  const before = await documents();
  await openRoute(tariq, 'QRScanner');
  holdCode(`vorka://capture?session=${session}&company=${OASIS}`);
  await sees(tariq, 'Camera Access Required');
  takeCodeAway();
  await press(tariq, 'Grant Permission');
  await press(tariq, 'Take photo');
  const gap = await cutNetwork(tariq, 'before it is sent', (request) => request === 'PATCH capture_sessions');
  await press(tariq, 'Upload');
  await gap.hit;
  gap.restore();
  await told(tariq, 'Not sent to your computer', 'Try Again');
  await told(tariq, 'Sent to your computer', 'Done');
  const [added, ...rest] = await documents();
  expect(rest).toEqual(before);
  expect(await row('select status, document_id from capture_sessions where id = $1', [session])).toEqual({
    status: 'captured',
    document_id: added?.id,
  });
});
