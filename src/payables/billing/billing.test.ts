/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import {
  type Cut,
  cutNetwork,
  holdBack,
  hurryRetries,
  interfere,
  loseFrom,
  refuse,
} from '@backend/testing/network';
import { sql } from '@backend/testing/rows';
import { postTransaction } from '@/accounting/posting/posting';
import { isInDoubt, NothingWritten } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { finishOwedWork, refusedWork } from '@/app/backend/once/owedWork';
import { shiftIsoDate, tenantToday } from '@/app/company/tenantClock';
import { approveInvoice, rejectInvoice } from '@/approvals/inbox/inboxActions';
import { createApprovalInboxItem } from '../bills/approvers';
import { AlreadyDecided, updateVendorBillStatus } from '../bills/billDecisions';
import { settleBillJournal } from '../bills/billJournal';
import { recordBillPayment } from '../bills/billPayments';
import { getGRNsForBilling } from '../bills/billReads';
import {
  addDocument,
  addReceipt,
  addSupplier,
  billsOf,
  journalOf,
  NADIA,
  OASIS,
  signInAsNadia,
} from '../testRows';
import { createVendorBillFromDocument } from './billFromDocument';
import { createVendorBillFromGRN } from './billFromReceipt';
import { settleBill } from './writeBill';

beforeAll(() => {
  jest.spyOn(console, 'log').mockImplementation();
  jest.spyOn(console, 'error').mockImplementation();
  hurryRetries();
  signInAsNadia();
});

const bill = (goods_receipt_id: string) => createVendorBillFromGRN(OASIS, { goods_receipt_id });
const newBill = async (total: number) => bill(await addReceipt(total));
const approve = (id: string) => updateVendorBillStatus(id, 'unpaid', 'approved');
const backOnline = () => finishOwedWork({ bill: settleBill, billJournal: settleBillJournal });
const pay = (vendor_bill_id: string, amount: number, id = newId()) =>
  postTransaction(
    { id, company_id: OASIS, transaction_type: 'payment', status: 'completed', amount, vendor_bill_id },
    async () => ({ alongside: await recordBillPayment(vendor_bill_id, amount) }),
  );
const noticesOf = (id: string) => sql('select status from inbox_items where entity_id = $1', [id]);
const refusals = (results: PromiseSettledResult<unknown>[]) =>
  results.flatMap((result) => (result.status === 'rejected' ? [result.reason] : []));

/** From the chosen request on nothing gets through. */
function gapFrom(when: Cut, first: string) {
  let isDown = false;
  return cutNetwork(when, (request) => (isDown ||= request === first));
}

test('the demo bills agree with the ledger and the chart', async () => {
  const companies = await sql<{ owed: number; ledger: number; chart: number }>(`
    select (select sum(total_amount - amount_paid) from vendor_bills where company_id = account.company_id and status = 'unpaid') as owed,
      (select sum(case direction when 'credit' then amount else -amount end) from shadow_ledger_entries where account_id = account.id)
        - (select coalesce(sum(amount), 0) from transactions where contra_coa_id = account.id and status = 'pending') as ledger,
      current_balance as chart
    from chart_of_accounts account where account_code = '2110'`);
  expect(companies).toHaveLength(2);
  for (const { owed, ledger, chart } of companies) expect([ledger, chart]).toEqual([owed, owed]);
  const ofUnits = `select balance from internal.coa_oc_balances join chart_of_accounts account on account.id = coa_id
    where account_code = '2110' and balance < 0`;
  expect(await sql(ofUnits)).toEqual([]);
});

describe('a bill from a receipt', () => {
  test('below the threshold it is matched with its tax, posted, and due after the terms', async () => {
    const made = await newBill(9999.99);
    expect(made).toMatchObject({
      status: 'unpaid',
      approval_status: null,
      match_status: 'matched',
      total_amount: 9999.99,
      due_date: shiftIsoDate(tenantToday(), 45),
      items: [{ quantity: 2, line_total: 9523.8 }],
    });
    expect(await journalOf(made.id)).toEqual([
      'debit 5010 9523.8',
      'debit 2500 476.19',
      'credit 2110 9999.99',
    ]);
  });

  test('nothing accepted is nothing to bill', async () => {
    const receipt = await addReceipt(500);
    const offered = async () => (await getGRNsForBilling(OASIS)).some(({ id }) => id === receipt);
    expect(await offered()).toBe(true);
    await sql('update goods_receipt_items set accepted_qty = 0 where goods_receipt_id = $1', [receipt]);
    expect(await offered()).toBe(false);
    await expect(bill(receipt)).rejects.toThrow('nothing to bill');
    expect(await billsOf(receipt)).toEqual([]);
  });

  test('at the threshold it waits for both approvers, without a journal', async () => {
    const { id, status } = await newBill(10_000);
    expect([status, await journalOf(id), (await noticesOf(id)).length]).toEqual(['pending_approval', [], 2]);
  });

  test("the demo's rules close the task to bill the receipt and raise a check", async () => {
    const [{ id } = { id: '' }] = await getGRNsForBilling(OASIS);
    const tasksOf = (entityId: string) =>
      sql(
        `select status from tasks where entity_id = $1 and (title like 'Record the vendor bill%' or title like 'Check BILL%')`,
        [entityId],
      );
    expect(await tasksOf(id)).toEqual([{ status: 'todo' }]);
    const made = await bill(id);
    expect([await tasksOf(id), await tasksOf(made.id)]).toEqual([[{ status: 'done' }], [{ status: 'todo' }]]);
  });

  test('two clerks leave one bill and one journal, and the second is told which', async () => {
    const receipt = await addReceipt(2100);
    const [refusal, ...more] = refusals(await Promise.allSettled([bill(receipt), bill(receipt)]));
    const [only, ...others] = await billsOf(receipt);
    expect([more, others]).toEqual([[], []]);
    expect(refusal.message).toContain(`already billed as ${only?.bill_number}`);
    expect(await journalOf(only?.id ?? '')).toHaveLength(3);
  });

  test('numbers step past taken ones, also beyond 9999', async () => {
    const first = await newBill(210);
    await sql(`update vendor_bills set bill_number = left(bill_number, 12) || '9998' where id = $1`, [
      first.id,
    ]);
    const made = await Promise.all([newBill(210), newBill(210), newBill(210)]);
    expect(made.map(({ bill_number }) => bill_number.slice(12)).sort()).toEqual(['10000', '10001', '9999']);
  });

  test('is refused for a receipt that is not approved, and for a date that could be read two ways', async () => {
    await expect(bill(await addReceipt(210, 'pending_qc'))).rejects.toThrow('not approved');
    const given = { goods_receipt_id: await addReceipt(210), supplier_invoice_date: '3/4/2026' };
    await expect(createVendorBillFromGRN(OASIS, given)).rejects.toThrow('YYYY-MM-DD');
  });

  test.each(['GET company_settings', 'GET vendor_bills', 'POST vendor_bill_items', 'PATCH goods_receipts'])(
    'leaves nothing when %s is lost',
    async (lost) => {
      const receipt = await addReceipt(2100);
      const network = interfere(
        'before it is sent',
        (request) => request === lost,
        async () => {},
      );
      await expect(bill(receipt).finally(network.restore)).rejects.toMatchObject({
        message: expect.stringContaining('Network'),
      });
      expect(await billsOf(receipt)).toEqual([]);
    },
  );

  test.each([
    ['POST vendor_bills', 0],
    ['POST vendor_bill_items', 0],
    ['PATCH goods_receipts', 1],
  ])('broken off after %s, it is withdrawn or finished when the network is back', async (last, count) => {
    const receipt = await addReceipt(2100);
    const gap = gapFrom('before its answer arrives', last);
    await expect(bill(receipt).finally(gap.restore)).rejects.toThrow('not known whether');
    expect(await backOnline()).toBe(true);
    const bills = await billsOf(receipt);
    expect(bills).toHaveLength(count);
    for (const { id, match_status } of bills)
      expect([match_status, (await journalOf(id)).length]).toEqual(['matched', 3]);
  });

  test.each(['whole', 'up to the bill'])(
    'broken off, and paid by a colleague meanwhile, %s, it keeps its receipt and gets its journal',
    async (paid) => {
      const receipt = await addReceipt(2100);
      const gap = gapFrom('before it is sent', 'PATCH goods_receipts');
      await expect(bill(receipt).finally(gap.restore)).rejects.toThrow('not known whether');
      const [{ id } = { id: '' }] = await billsOf(receipt);
      const cut = gapFrom('before it is sent', paid === 'whole' ? '' : 'PATCH vendor_bills');
      await pay(id, 2100).finally(cut.restore);
      expect(await backOnline()).toBe(true);
      expect(await journalOf(id)).toHaveLength(3);
      expect(await billsOf(id)).toMatchObject([{ amount_paid: 2100 }]);
      expect((await getGRNsForBilling(OASIS)).map(({ id }) => id)).not.toContain(receipt);
    },
  );

  test('that arrives after it was given up is not made', async () => {
    const receipt = await addReceipt(2100);
    const late = holdBack('POST vendor_bills');
    await expect(bill(receipt).finally(late.restore)).rejects.toThrow(NothingWritten);
    expect(await late.arrive()).toBe(409);
    expect(await billsOf(receipt)).toEqual([]);
  });

  test('whose approvers can’t be asked says so, also when it is finished later', async () => {
    const accept = refuse('42501', (request) => request === 'POST inbox_items');
    const reason = expect.stringContaining('approvers could not be asked: Not now');
    expect(await newBill(10_000)).toMatchObject({ refused: [reason] });
    const gap = gapFrom('before its answer arrives', 'PATCH goods_receipts');
    await expect(newBill(10_000).finally(gap.restore)).rejects.toThrow('not known whether');
    await backOnline();
    accept();
    const told = await refusedWork();
    expect(told).toMatchObject([{ kind: 'bill', refusal: reason }]);
    for (const { acknowledge } of told) await acknowledge();
  });

  test('a receipt that changes under the bill raises a mismatch task', async () => {
    const receipt = await addReceipt(2100);
    const network = interfere(
      'before its answer arrives',
      (request) => request === 'POST vendor_bills',
      async () => {
        await sql('update goods_receipt_items set accepted_qty = 1 where goods_receipt_id = $1', [receipt]);
        await sql('update purchase_orders set total_amount = 5000 where po_number = $1', [`PO-${receipt}`]);
      },
    );
    const { id } = await bill(receipt).finally(network.restore);
    expect(
      await sql(`select priority from tasks where entity_id = $1 and task_type = 'vendor_bill_mismatch'`, [
        id,
      ]),
    ).toEqual([{ priority: 'high' }]);
  });
});

describe('a decision', () => {
  test('of two approvers at once, one in the inbox, is made once and posted once', async () => {
    const { id } = await newBill(21_000);
    const [inSheet, inInbox] = await Promise.all([
      approve(id).then(
        () => true,
        (error) => !(error instanceof AlreadyDecided),
      ),
      approveInvoice({ invoiceId: id, companyId: OASIS, userId: demoId('user:layla') }),
    ]);
    expect(inSheet).toBe(!inInbox.success);
    await expect(updateVendorBillStatus(id, 'cancelled', 'rejected')).rejects.toThrow(AlreadyDecided);
    expect(await journalOf(id)).toEqual(['debit 5010 20000', 'debit 2500 1000', 'credit 2110 21000']);
    expect(await noticesOf(id)).toEqual([{ status: 'acted' }, { status: 'acted' }]);
  });

  test.each([
    ['the sheet', (id: string) => updateVendorBillStatus(id, 'cancelled', 'rejected')],
    [
      'the inbox',
      (invoiceId: string) => rejectInvoice({ invoiceId, companyId: OASIS, userId: NADIA, reason: '' }),
    ],
  ])('to reject, made in %s, frees the receipt', async (_, reject) => {
    const receipt = await addReceipt(21_000);
    const { id } = await bill(receipt);
    await reject(id);
    await expect(recordBillPayment(id, 21_000)).rejects.toThrow('cancelled');
    await bill(receipt);
    expect((await billsOf(receipt)).map(({ status }) => status)).toEqual(['cancelled', 'pending_approval']);
  });

  test('tells of a journal that was not posted, and makes up for a lost one', async () => {
    const [refused, lost, late] = [await newBill(21_000), await newBill(21_000), await newBill(21_000)];
    const setRule = (active: boolean) =>
      sql(`update account_mappings set is_active = $1 where event_type = 'vendor_bill'`, [active]);
    await setRule(false);
    const unposted = await approve(refused.id);
    await setRule(true);
    expect(unposted).toEqual({
      reason: 'There is no posting rule for vendor bills',
      isOwed: false,
    });
    for (const { id } of [lost, late]) {
      const gap = gapFrom('before it is sent', 'POST rpc/create_vendor_bill_journal');
      expect(await approve(id).finally(gap.restore)).toMatchObject({ isOwed: true });
      await setRule(id === lost.id);
      await backOnline();
    }
    await setRule(true);
    expect(await journalOf(lost.id)).toHaveLength(3);
    expect(await refusedWork()).toMatchObject([
      { kind: 'billJournal', refusal: `${late.bill_number}: There is no posting rule for vendor bills` },
    ]);
  });

  test('that landed unheard is made once, posted, and a success for whoever repeats it', async () => {
    const [left, repeated] = [await newBill(21_000), await newBill(21_000)];
    for (const { id } of [left, repeated]) {
      const restore = loseFrom('PATCH vendor_bills');
      expect(
        isInDoubt(
          await approve(id)
            .catch((error) => error)
            .finally(restore),
        ),
      ).toBe(true);
    }
    expect(await approve(repeated.id)).toBeUndefined();
    await expect(updateVendorBillStatus(left.id, 'cancelled', 'rejected')).rejects.toThrow('been approved');
    await backOnline();
    for (const { id } of [left, repeated]) expect(await journalOf(id)).toHaveLength(3);
  });

  test('that arrives after it was given up is not made', async () => {
    const { id } = await newBill(21_000);
    const late = holdBack('PATCH vendor_bills');
    await expect(approve(id).finally(late.restore)).rejects.toThrow('Network request failed');
    await backOnline();
    expect(await late.arrive()).toBe(409);
    expect(await billsOf(id)).toMatchObject([{ status: 'pending_approval' }]);
    await approve(id);
    expect(await journalOf(id)).toHaveLength(3);
  });
});

describe('a payment', () => {
  test('of two cashiers at once adds up to the cent', async () => {
    const { id } = await newBill(2100.42);
    await pay(id, 0.12);
    expect(await billsOf(id)).toMatchObject([{ status: 'unpaid', payment_status: 'partial' }]);
    await Promise.all([pay(id, 1400.2), pay(id, 700.1)]);
    expect(await billsOf(id)).toMatchObject([
      { amount_paid: 2100.42, status: 'paid', payment_status: 'paid' },
    ]);
  });

  test('whose answer gets lost is on its bill once', async () => {
    const [{ id }, paymentId] = [await newBill(2100), newId()];
    const restore = loseFrom('POST rpc/commit_writes');
    await expect(pay(id, 600, paymentId).finally(restore)).rejects.toThrow('No answer');
    await pay(id, 600, paymentId);
    expect(await billsOf(id)).toMatchObject([{ amount_paid: 600 }]);
  });
});

describe('a bill from a document', () => {
  const fromDocument = (document_id: string, goods_receipt_id?: string) =>
    createVendorBillFromDocument(OASIS, { document_id, goods_receipt_id });
  const invoiceOf = (vendor_name: string) =>
    addDocument({ status: 'validated', extracted_data: { vendor_name, total_amount: 105 } });

  test('takes the corrections, derives the total, and is made once', async () => {
    const supplier_id = await addSupplier('Kestrel 100% Oak');
    const document = await addDocument({
      status: 'validated',
      extracted_data: {
        vendor_name: 'kestrel 100% oak',
        invoice_date: '2026-03-04',
        document_date: '2026-04-03',
        subtotal: 100,
        tax_amount: 5,
        line_items: [
          { line_total: 70, total: 7 },
          { quantity: 3, unit_price: 10 },
        ],
      },
    });
    const results = await Promise.allSettled([fromDocument(document), fromDocument(document)]);
    expect(refusals(results)).toHaveLength(1);
    expect(results.find(({ status }) => status === 'fulfilled')).toMatchObject({
      value: {
        supplier_id,
        total_amount: 105,
        due_date: '2026-05-03',
        status: 'pending_approval',
        items: [{ line_total: 70 }, { line_total: 30 }],
      },
    });
    expect(await billsOf(document)).toHaveLength(1);
  });

  test.each(['Anat%', 'Lighting House', 'Nobody'])('guesses no supplier for "%s"', async (name) => {
    await expect(fromDocument(await invoiceOf(name))).rejects.toThrow('Could not identify supplier');
  });

  test('bills a receipt once', async () => {
    const receipt = await addReceipt(105);
    const { bill_number } = await fromDocument(await invoiceOf('Anatolia'), receipt);
    await expect(fromDocument(await invoiceOf('Anatolia'), receipt)).rejects.toThrow(bill_number);
    await expect(bill(receipt)).rejects.toThrow(bill_number);
  });
});

test('asked again, a new approver gets the notice and the others keep theirs as they are', async () => {
  const waiting = await newBill(60_000);
  await sql("update inbox_items set status = 'read' where entity_id = $1", [waiting.id]);
  const [missed] = await sql<{ user_id: string }>(
    'delete from inbox_items where id = (select id from inbox_items where entity_id = $1 limit 1) returning user_id',
    [waiting.id],
  );
  const kept = await noticesOf(waiting.id);
  expect(kept).not.toEqual([]);

  await createApprovalInboxItem(waiting);
  expect(await noticesOf(waiting.id)).toHaveLength(kept.length + 1);
  expect(
    await sql("select user_id from inbox_items where entity_id = $1 and status = 'unread'", [waiting.id]),
  ).toEqual([missed]);
});
