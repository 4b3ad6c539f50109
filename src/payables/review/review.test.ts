/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { readFileSync } from 'node:fs';
import { loseFrom } from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { supabase } from '@/app/backend/client';
import { ChangedMeanwhile, NoAnswer } from '@/app/backend/commit/errors';
import { newId } from '@/app/backend/ids';
import { setting } from '@/app/settings';
import { readFile } from '@/platform/files/readFile';
import { createVendorBillFromGRN } from '../billing/billFromReceipt';
import { earlierBillsForInvoice } from '../billing/earlierBills';
import { tieDocument } from '../billing/tieToBill';
import { updateVendorBillStatus } from '../bills/billDecisions';
import { getGRNsForBilling, getVendorBillById } from '../bills/billReads';
import { newPicture, stampCaptureSession, uploadCapture } from '../capture/upload';
import { fetchDocument, fetchDocuments, queueDocument } from '../documents/documents';
import type { ExtractedDocumentData } from '../records';
import {
  addDocument,
  addFormerApprover,
  addReceipt,
  billsOf,
  journalOf,
  OASIS,
  signInAsNadia,
} from '../testRows';
import {
  approveDocument,
  postDocument,
  rejectDocument,
  reprocessDocument,
  saveCorrections,
} from './reviewSteps';

jest.mock('@/platform/files/readFile', () => ({ readFile: jest.fn() }));

beforeAll(() => {
  jest.spyOn(console, 'log').mockImplementation();
  jest.spyOn(console, 'error').mockImplementation();
  signInAsNadia();
});

const { fetch: realFetch } = globalThis;
afterEach(() => {
  globalThis.fetch = realFetch;
});

/** Takes the place of every call to a function. */
function answerFunctions(answer: (send: () => Promise<Response>) => Promise<Response>) {
  globalThis.fetch = (input, init) =>
    String(input).includes('/functions/') ? answer(() => realFetch(input, init)) : realFetch(input, init);
}

async function untilReview(id: string) {
  for (;;) {
    const document = await fetchDocument(id);
    if (!['pending', 'processing'].includes(document.status)) return document;
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
}

async function scan(picture: Uint8Array) {
  jest.mocked(readFile).mockResolvedValue(new Uint8Array(picture));
  const id = newId();
  await uploadCapture(OASIS, id, newPicture('picture.png'));
  return untilReview(id);
}

const readyInvoice = (vendor_name = 'Anatolia Rugs') =>
  addDocument({
    status: 'validated',
    extracted_data: { vendor_name, document_number: newId(), subtotal: 100, tax_amount: 5 },
  });

test("a receipt's sample invoice is read and billed to that receipt, and a second scan of it is not", async () => {
  const [receipt] = await getGRNsForBilling(OASIS);
  const picture = new Uint8Array(
    await (await fetch(`${setting('supabaseUrl')}/sample-invoices/${receipt?.id}.png`)).arrayBuffer(),
  );
  const [first, early] = await Promise.all([scan(picture), scan(picture)]);
  expect(first).toMatchObject({
    status: 'review',
    validation_issues: [],
    extracted_data: { vendor_name: receipt?.supplier?.name },
  });
  await approveDocument(first.id, '', null);
  expect(await postDocument(first.id)).toMatchObject({ linkedGRN: receipt?.grn_number });
  expect(await billsOf(first.id)).toMatchObject([
    { goods_receipt_id: receipt?.id, total_amount: first.extracted_data?.total_amount },
  ]);

  await approveDocument(early.id, '', null);
  await expect(postDocument(early.id)).rejects.toThrow(/already billed as BILL-/);
  await queueDocument(early.id);
  expect(await untilReview(early.id)).toMatchObject({ validation_issues: [{ severity: 'error' }] });
});

test('any other picture comes to review empty, and says why', async () => {
  const { id, ...document } = await scan(readFileSync('assets/brand/icon.png'));
  expect(document).toMatchObject({
    status: 'review',
    validation_issues: [{ issue: expect.stringContaining('reads no print') }],
  });
  expect(document.extracted_data).toEqual({});
  expect(await reprocessDocument(id, () => {})).toBe('done');
});

test('the row is there before its file, and gone after a failed upload; a session that is gone is not stamped', async () => {
  jest.mocked(readFile).mockResolvedValue(new Uint8Array(3));
  const id = newId();
  const status = () => sql('select status from document_uploads where id = $1', [id]);
  const seen: unknown[] = [];
  answerFunctions(async () => {
    seen.push(await status());
    return Response.json({ error: 'No room' });
  });
  await expect(uploadCapture(OASIS, id, newPicture('picture.png'))).rejects.toThrow('No room');
  expect([seen, await status()]).toEqual([[[{ status: 'pending' }]], []]);
  await expect(stampCaptureSession(newId(), await addDocument({}))).rejects.toThrow('no longer open');
});

test('the picture that is sent after a lost answer, the same or the next one, takes over the row', async () => {
  jest.mocked(readFile).mockResolvedValue(new Uint8Array(3));
  const id = newId();
  const picture = newPicture('picture.png');
  const restore = loseFrom('POST rpc/commit_writes');
  await expect(uploadCapture(OASIS, id, picture)).rejects.toThrow(NoAnswer);
  restore();
  for (const fileName of [picture.fileName, 'next.jpg']) {
    await uploadCapture(OASIS, id, { ...picture, fileName });
    expect(await sql('select file_name from document_uploads where id = $1', [id])).toEqual([
      { file_name: fileName },
    ]);
  }
});

test('two posts at once make one bill and one journal, and nothing takes the document round again', async () => {
  const id = await readyInvoice();
  await Promise.allSettled([postDocument(id), postDocument(id)]);
  const [bill, ...others] = await billsOf(id);
  expect([others, await journalOf(bill?.id ?? '')]).toEqual([
    [],
    ['debit 5010 100', 'debit 2500 5', 'credit 2110 105'],
  ]);
  const again = [
    postDocument(id),
    approveDocument(id, '', null),
    rejectDocument(id, 'No'),
    queueDocument(id),
    reprocessDocument(id, () => {}),
  ];
  await Promise.all(again.map((step) => expect(step).rejects.toThrow('posted')));
  expect(await fetchDocument(id)).toMatchObject({ status: 'posted', posted_record_id: bill?.id });
});

describe('an invoice for a part of an order', () => {
  const worth = { first: 5250, second: 1050 };
  let receipts: { first: string; second: string };
  let order: ExtractedDocumentData | undefined;

  beforeEach(async () => {
    receipts = { first: await addReceipt(worth.first), second: await addReceipt(worth.second) };
    [order] = await sql<ExtractedDocumentData>(
      `update goods_receipts receipt set purchase_order_id = purchase.id, supplier_id = supplier.id, receipt_date = receipt_date - 3
       from purchase_orders purchase join suppliers supplier on supplier.id = purchase.supplier_id
       where receipt.id = $1 and po_number = $2 returning po_number, supplier.name as vendor_name`,
      [receipts.first, `PO-${receipts.second}`],
    );
    await sql('update purchase_orders set total_amount = 6300 where po_number = $1', [
      `PO-${receipts.second}`,
    ]);
  });
  const post = async (total_amount: number) =>
    postDocument(await addDocument({ status: 'validated', extracted_data: { ...order, total_amount } }));

  test.each([
    [worth.second, 'second'],
    [worth.first + 650, 'first'],
  ] as const)('that comes to %d is tied to the %s receipt alone', async (total, nearest) => {
    expect(await post(total)).toMatchObject({ linkedGRN: `GRN-${receipts[nearest]}` });
  });

  test.each([6299.99, 6300.5])(
    'that comes to %d, and so to both but for rounding, is tied to both',
    async (total) => {
      const both = Object.values(receipts).map((id) => `GRN-${id}`);
      expect(await post(total)).toMatchObject({ linkedGRN: both.join(', ') });
    },
  );

  test.each([worth.second, 0.75])('that comes to %d waits for its goods', async (total) => {
    await sql("update goods_receipts set status = 'pending_qc' where id = any ($1)", [
      Object.values(receipts),
    ]);
    await expect(post(total)).rejects.toThrow('Post this invoice once its goods have come');
  });

  test('is never tied to a receipt of which nothing was accepted, but to one that lacks its prices', async () => {
    await sql('update goods_receipt_items set accepted_qty = 0 where goods_receipt_id = $1', [
      receipts.first,
    ]);
    await sql('update goods_receipt_items set unit_price = 0 where goods_receipt_id = $1', [receipts.second]);
    expect(await post(100)).toMatchObject({ linkedGRN: `GRN-${receipts.second}` });
  });

  test('is refused where that receipt is billed already, or that number', async () => {
    const { bill_number } = await createVendorBillFromGRN(OASIS, {
      goods_receipt_id: receipts.first,
      supplier_invoice_number: 'SI-9 ',
    });
    await expect(post(worth.first)).rejects.toThrow(`already billed as ${bill_number}`);
    order = { ...order, document_number: ' SI-9' };
    await expect(post(worth.second)).rejects.toThrow(`Invoice SI-9 is already billed as ${bill_number}`);
    expect(await billsOf(receipts.second)).toEqual([]);
  });

  test('is tied to each receipt that waits where it is for their sum, until its bill is cancelled', async () => {
    const both = Object.values(receipts);
    const [billed, unpriced] = [await addReceipt(2100), await addReceipt(0)];
    await sql(
      `update goods_receipts set status = status, purchase_order_id = (select id from purchase_orders where po_number = $1)
       where id = any ($2)`,
      [`PO-${receipts.second}`, [...both, billed, unpriced]],
    );
    const calls = () =>
      sql("select from tasks where entity_id = any ($1) and status not in ('done', 'cancelled')", [both]);
    expect(await calls()).toHaveLength(2);
    const { bill_number } = await createVendorBillFromGRN(OASIS, { goods_receipt_id: billed });
    await expect(post(8400)).rejects.toThrow(`already billed as ${bill_number}`);

    expect(await post(6300)).toMatchObject({ linkedGRN: both.map((id) => `GRN-${id}`).join(', ') });
    expect(await calls()).toEqual([]);
    const [{ id } = { id: '' }] = await billsOf(receipts.first);
    expect(await getVendorBillById(id)).toMatchObject({
      match_details: { status: 'matched' },
      grn_number: both
        .map((id) => `GRN-${id}`)
        .sort()
        .join(', '),
    });
    await expect(post(worth.second)).rejects.toThrow('already billed');

    await updateVendorBillStatus(id, 'cancelled');
    expect(await calls()).toHaveLength(2);
    expect(await getVendorBillById(id)).toMatchObject({ match_details: { grn_total: worth.first } });
  });

  test('that names no order is tied to the only waiting receipt of just its amount', async () => {
    order = { vendor_name: order?.vendor_name };
    const priceFirst = (total: number) =>
      sql('update goods_receipt_items set line_total = $2 where goods_receipt_id = $1', [
        receipts.first,
        total / 1.05,
      ]);
    await priceFirst(worth.second);
    expect((await post(worth.second)).linkedGRN).toBeUndefined();
    await priceFirst(worth.first);
    // The bill that was just made may have been for it.
    expect((await post(worth.second)).linkedGRN).toBeUndefined();
    await sql("update vendor_bills set status = 'cancelled' where goods_receipt_id is null");
    expect(await post(worth.second)).toMatchObject({ linkedGRN: `GRN-${receipts.second}` });
    // It is billed by now, and the other is still in inspection.
    expect((await post(worth.second)).linkedGRN).toBeUndefined();
    await sql("update goods_receipts set status = 'pending_qc' where id = $1", [receipts.first]);
    expect((await post(worth.first)).linkedGRN).toBeUndefined();
  });

  /** The order's first delivery, of 5,250, still waits for its bill. */
  test.each([
    ['is asked about', null, { total_amount: 3150 }],
    ['is asked about', null, { total_amount: 210 }],
    ['is posted', null, { total_amount: 199 }],
    ['is posted', null, { total_amount: 945 }, 1050, 'manual'],
    ['is asked about', null, { total_amount: 946 }, 1050, 'manual'],
    ['is asked about', '1043', { document_number: 'INV-2026-1043' }],
    ['is asked about', 'INV-2026-1043', { invoice_number: 1043 }],
    ['is posted', '1043', { document_number: 'INV-2026-1044' }],
    ['is asked about', null, { po_number: 'PO-98765432109' }],
    ['is posted', null, { total_amount: 5250 }],
    ['is posted', null, { total_amount: 5000 }],
    ['is asked about', null, { total_amount: 5250 }, 5250],
    ['is asked about', null, { total_amount: 5000 }, 5250],
    ['is posted', null, { total_amount: 5000, po_number: 'PO-98765432109' }, 5250],
    ['is asked about', null, { total_amount: 5250, po_number: 'PO-98765432109' }, 5250],
    ['is asked about', null, { total_amount: 5250, po_number: 'PO-98765432109' }, 5249.51],
  ])('%s after a bill with the number %s: %j', async (end, number, read, billed = 1050, source = 'grn') => {
    const { id } = await createVendorBillFromGRN(OASIS, { goods_receipt_id: receipts.second });
    await sql(
      'update vendor_bills set supplier_invoice_number = $2, total_amount = $3, source = $4 where id = $1',
      [id, number, billed, source],
    );
    const document = await fetchDocument(await addDocument({ status: 'validated' }));
    const data = { ...order, total_amount: 3150, ...read } as ExtractedDocumentData;
    const bills = await earlierBillsForInvoice(document, data);
    expect(bills.map((bill) => bill.id)).toEqual(end === 'is asked about' ? [id] : []);
  });

  test('that an earlier bill was for is posted as that, while it stands as it was shown', async () => {
    const bill = await createVendorBillFromGRN(OASIS, { goods_receipt_id: receipts.second });
    const document = await fetchDocument(await addDocument({ status: 'validated' }));
    await expect(tieDocument(document, { ...bill, status: 'pending_approval' })).rejects.toThrow(
      ChangedMeanwhile,
    );
    expect(await fetchDocument(document.id)).toEqual(document);
    await tieDocument(document, bill);
    expect(await fetchDocument(document.id)).toMatchObject({ status: 'posted', posted_record_id: bill.id });
  });

  test('that is for the rest after a deposit is posted to the order, and only once', async () => {
    const receipt = await addReceipt(8400);
    [order] = await sql<ExtractedDocumentData>(
      `select po_number, name as vendor_name from purchase_orders join suppliers on suppliers.id = supplier_id where po_number = $1`,
      [`PO-${receipt}`],
    );
    expect(await post(4200)).toMatchObject({ linkedGRN: `GRN-${receipt}` });
    // The receipt can name its bill alone, too.
    await sql('update vendor_bills set goods_receipt_id = null where goods_receipt_id = $1', [receipt]);
    const rest = { linkedPO: order?.po_number, linkedGRN: '' };
    expect(await post(4200)).toMatchObject(rest);
    await expect(post(4200)).rejects.toThrow('already billed');
    await sql("update vendor_bills set status = 'cancelled' where match_status = 'pending'");
    expect(await post(4200)).toMatchObject(rest);
    await expect(post(4200)).rejects.toThrow('already billed');
  });

  test('raises a task where it agrees with nothing', async () => {
    await post(1200);
    const [bill] = await billsOf(receipts.second);
    expect(bill).toMatchObject({ match_status: 'mismatch' });
    expect(
      await sql('select title, priority from tasks where entity_id = $1 and task_type = $2', [
        bill?.id,
        'vendor_bill_mismatch',
      ]),
    ).toEqual([{ title: `Investigate Bill Mismatch: ${bill?.bill_number}`, priority: 'high' }]);
  });
});

test('a scan that needs approval asks both approvers, and nobody who has left', async () => {
  await addFormerApprover();
  const extracted_data = { vendor_name: 'Anatolia Rugs', total_amount: 10_000 };
  const id = await addDocument({ status: 'validated', extracted_data });
  await postDocument(id);
  const [bill] = await billsOf(id);
  expect(await sql('select from inbox_items where entity_id = $1', [bill?.id])).toHaveLength(2);
});

test('a reviewer’s corrections leave a colleague’s alone', async () => {
  const id = await readyInvoice();
  await saveCorrections(id, { document_number: 'SI-7' });
  await saveCorrections(id, { subtotal: null, total_amount: 210 });
  expect((await fetchDocument(id)).extracted_data).toEqual({
    vendor_name: 'Anatolia Rugs',
    document_number: 'SI-7',
    subtotal: null,
    tax_amount: 5,
    total_amount: 210,
  });
});

test('a name that was cut short finds its supplier, a stranger’s finds none', async () => {
  const id = await readyInvoice('Anatolia');
  await postDocument(id);
  const [bill] = await billsOf(id);
  expect(await sql('select name from suppliers where id = $1', [bill?.supplier_id])).toEqual([
    { name: 'Anatolia Rugs' },
  ]);
  for (const unknown of ['Anatolia Trading LLC', null as never])
    await expect(postDocument(await readyInvoice(unknown))).rejects.toThrow('Could not identify supplier');
  // Another backend may take the namesake, so his bills are asked about.
  const document = await fetchDocument(await readyInvoice());
  const data = { vendor_name: 'Anatolia Trading LLC', total_amount: 105 };
  expect((await earlierBillsForInvoice(document, data)).map((earlier) => earlier.id)).toContain(bill?.id);
});

test('a refused post is a failure with its own reason, and one whose answer is lost is none', async () => {
  const id = await readyInvoice();
  answerFunctions(async () => Response.json({ success: false, error: 'The period is closed' }));
  await expect(postDocument(id)).rejects.toThrow('The period is closed');
  answerFunctions((send) => send().then(() => Promise.reject(new TypeError('Network request failed'))));
  await postDocument(id);
  expect(await billsOf(id)).toHaveLength(1);
});

test('a refused reprocess leaves the document to be taken up', async () => {
  const id = await addDocument({ status: 'failed' });
  answerFunctions(async () => Response.json({}, { status: 503 }));
  expect(await reprocessDocument(id, () => {})).toBe('queued');
  expect(await fetchDocument(id)).toMatchObject({ status: 'pending' });
});

test('old documents that wait for a review, or to be posted, are listed beside the newest hundred', async () => {
  const waiting = ['validated', 'review'] as const;
  const old = await Promise.all(
    waiting.map((status) => addDocument({ status, created_at: '2020-01-01T00:00:00Z' })),
  );
  const posted = { company_id: OASIS, file_name: 'b.jpg', file_path: 'b.jpg', status: 'posted' };
  await supabase.from('document_uploads').insert(Array(120).fill(posted)).throwOnError();
  const documents = await fetchDocuments(OASIS);
  expect(documents.filter(({ status }) => status === 'posted')).toHaveLength(100);
  expect(documents.map(({ id }) => id)).toEqual(expect.arrayContaining(old));
});
