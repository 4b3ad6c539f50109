/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { cutNetwork, holdBack, hurryRetries, loseFrom, pressUnheard } from '@backend/testing/network';
import { insert, overlapping, sql } from '@backend/testing/rows';
import { postTransaction } from '@/accounting/posting/posting';
import { ChangedMeanwhile, NoAnswer } from '@/app/backend/commit/errors';
import { newId } from '@/app/backend/ids';
import { DAY_MS, setTenantTimezone, shiftIsoDate, tenantToday } from '@/app/company/tenantClock';
import { fetchInboxItems } from '@/approvals/inbox/inbox';
import { approveInvoice, rejectInvoice } from '@/approvals/inbox/inboxActions';
import { AlreadyDecided, updateVendorBillStatus } from '../bills/billDecisions';
import { recordBillPayment } from '../bills/billPayments';
import { type BillableReceipt, getGRNsForBilling } from '../bills/billReads';
import {
  addDocument,
  addFormerApprover,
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
import { earlierBillsForReceipt } from './earlierBills';
import { tieReceipt } from './tieToBill';

beforeAll(() => {
  jest.spyOn(console, 'log').mockImplementation();
  jest.spyOn(console, 'error').mockImplementation();
  hurryRetries();
  signInAsNadia();
  // Where clocks change, "61 days ago" can be a day later than it says.
  setTenantTimezone('Asia/Dubai');
});

const COMMIT = 'POST rpc/commit_writes';
const NO_RULE = 'There is no posting rule for vendor bills';
const setRule = (active: boolean) =>
  sql(`update account_mappings set is_active = $1 where event_type = 'vendor_bill'`, [active]);

const bill = (goods_receipt_id: string, id?: string) =>
  createVendorBillFromGRN(OASIS, { goods_receipt_id }, id);
const newBill = async (total: number) => bill(await addReceipt(total));
const approve = (id: string) => updateVendorBillStatus(id, 'unpaid', 'approved');
const pay = (vendor_bill_id: string, amount: number, id = newId()) =>
  postTransaction(
    { id, company_id: OASIS, transaction_type: 'payment', status: 'completed', amount, vendor_bill_id },
    async () => ({ first: await recordBillPayment(vendor_bill_id, amount) }),
  );
const noticesOf = (id: string) => sql('select status from inbox_items where entity_id = $1', [id]);
const refusals = (results: PromiseSettledResult<unknown>[]) =>
  results.flatMap((result) => (result.status === 'rejected' ? [result.reason] : []));

test('the demo bills agree with the ledger and the chart', async () => {
  const companies = await sql<{ owed: number; ledger: number; chart: number }>(`
    select (select sum(total_amount - amount_paid) from vendor_bills where company_id = account.company_id and status = 'unpaid') as owed,
      (select sum(case direction when 'credit' then amount else -amount end) from shadow_ledger_entries where account_id = account.id)
        - (select coalesce(sum(amount), 0) from transactions where contra_coa_id = account.id and status = 'pending') as ledger,
      current_balance as chart
    from chart_of_accounts account where account_code = '2110'`);
  expect(companies).toHaveLength(2);
  for (const { owed, ledger, chart } of companies) expect([ledger, chart]).toEqual([owed, -owed]);
  const ofUnits = `select balance from internal.coa_oc_balances join chart_of_accounts account on account.id = coa_id
    where account_code = '2110' and balance > 0`;
  expect(await sql(ofUnits)).toEqual([]);
});

describe('a bill from a receipt', () => {
  test('below the threshold it is matched with its tax, posted until it is cancelled, and due after the terms', async () => {
    const taxOwed = () =>
      sql(
        `select current_balance as chart, (
           select sum(case direction when 'credit' then amount else -amount end) from shadow_ledger_entries where account_id = account.id
         ) as ledger
         from chart_of_accounts account where company_id = $1 and account_code = '2500'`,
        [OASIS],
      );
    const before = await taxOwed();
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
    const [posted] = await taxOwed();
    expect(posted?.chart).toBe(posted?.ledger);
    await sql(`update vendor_bills set status = 'cancelled' where id = $1`, [made.id]);
    expect(await taxOwed()).toEqual(before);
  });

  test('goods without a price wait for the real invoice, and nothing accepted is nothing to bill', async () => {
    const receipt = await addReceipt(0);
    await expect(bill(receipt)).rejects.toThrow("scan the supplier's invoice");
    const offered = async () => (await getGRNsForBilling(OASIS)).some(({ id }) => id === receipt);
    expect(await offered()).toBe(true);
    await sql('update goods_receipt_items set accepted_qty = 0 where goods_receipt_id = $1', [receipt]);
    expect(await offered()).toBe(false);
    await expect(bill(receipt)).rejects.toThrow('nothing to bill');
    expect(await billsOf(receipt)).toEqual([]);
  });

  test('one of several receipts of an order is offered at the amount that its bill gets', async () => {
    const receipt = await addReceipt(2100);
    await sql(
      'update purchase_orders set total_amount = 6300 where id = (select purchase_order_id from goods_receipts where id = $1)',
      [receipt],
    );
    const offered = (await getGRNsForBilling(OASIS)).find(({ id }) => id === receipt);
    expect([offered?.total_amount, (await bill(receipt)).total_amount]).toEqual([2100, 2100]);
  });

  test('what was ordered for immediate payment is due today, and other terms run from the day of the invoice', async () => {
    const receipts = [await addReceipt(210), await addReceipt(210)];
    await sql(
      'update purchase_orders set payment_terms_days = 0 where id in (select purchase_order_id from goods_receipts where id = any ($1))',
      [receipts],
    );
    const [first = '', mistyped = ''] = receipts;
    expect(await bill(first)).toMatchObject({ payment_terms_days: 0, due_date: tenantToday() });
    const given = { goods_receipt_id: await addReceipt(210), supplier_invoice_date: '2026-01-02' };
    expect(await createVendorBillFromGRN(OASIS, given)).toMatchObject({ due_date: '2026-02-16' });
    const ahead = { goods_receipt_id: mistyped, supplier_invoice_date: shiftIsoDate(tenantToday(), 360) };
    expect(await createVendorBillFromGRN(OASIS, ahead)).toMatchObject({ due_date: tenantToday() });
  });

  test('at the threshold it waits without a journal for both approvers, who find "Approve" in their inbox', async () => {
    await addFormerApprover();
    const { id, status } = await newBill(10_000);
    expect([status, await journalOf(id), (await noticesOf(id)).length]).toEqual(['pending_approval', [], 2]);
    const inbox = await fetchInboxItems({ companyId: OASIS, userId: NADIA });
    expect(inbox.find(({ context }) => context?.entityId === id)).toMatchObject({
      type: 'approval',
      actions: [{ label: 'Approve' }, { label: 'Reject' }],
    });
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
    await updateVendorBillStatus(made.id, 'cancelled');
    expect(await tasksOf(id)).toEqual(expect.arrayContaining([{ status: 'todo' }]));
    expect(await tasksOf(made.id)).toEqual([{ status: 'cancelled' }]);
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

  const offered = async (id: string) => (await getGRNsForBilling(OASIS)).find((receipt) => receipt.id === id);
  const askedAbout = async (receipt?: BillableReceipt) =>
    receipt && (await earlierBillsForReceipt(receipt)).map(({ bill_number }) => bill_number);

  const weeksAgo = new Date(Date.now() - 30 * DAY_MS).toISOString();
  test.each([
    ['for both', 3150, 2100, 1050, {}, true],
    ['for both, which only the receipt names', 3150, 2100, 1050, { goods_receipt_id: null }, true],
    ['for both, with a discount', 2992.5, 2100, 1050, {}, true],
    ['for both, of weeks ago', 3150, 2100, 1050, { created_at: weeksAgo }, 'for its own order'],
    ['for the first and freight', 2625, 2100, 1050, {}, false],
    ['that was cancelled', 3150, 2100, 1050, { status: 'cancelled' }, false],
    ['for both, of which the second has no prices', 3150, 2100, 0, {}, false],
    ['for the first, which has no prices', 2100, 0, 1050, {}, false],
  ])('for a second delivery, after a bill %s', async (_, total, one, other, columns, isAsked) => {
    for (const isSameOrder of [true, false]) {
      const [first, second, id] = [await addReceipt(one), await addReceipt(other), newId()];
      const [order] = await sql(
        `update goods_receipts second set supplier_id = first.supplier_id,
           purchase_order_id = case when $3 then first.purchase_order_id else second.purchase_order_id end
         from goods_receipts first where first.id = $1 and second.id = $2
         returning first.supplier_id, first.purchase_order_id`,
        [first, second, isSameOrder],
      );
      const earlier = { ...order, id, company_id: OASIS, bill_number: id, goods_receipt_id: first };
      const document_id = await addDocument({});
      await insert('vendor_bills', [{ ...earlier, document_id, total_amount: total, ...columns }]);
      // The two name each other, or only one names the other.
      if (isSameOrder || 'goods_receipt_id' in columns)
        await sql('update goods_receipts set vendor_bill_id = $2 where id = $1', [first, id]);
      const receipt = await offered(second);
      expect(await askedAbout(receipt)).toEqual(isAsked === true || (isAsked && isSameOrder) ? [id] : []);
      // Whoever presses again after a lost answer isn't asked about the bill of the first press.
      if (other) await bill(second);
      expect(await askedAbout(receipt)).toEqual([]);
    }
  });

  test.each([
    ['with a discount, of some days ago', true, { total_amount: 1900, age: 4 }],
    ['for three such deliveries', true, { total_amount: 6300 }],
    ['for a deposit of a fifth', true, { total_amount: 420 }],
    ['of less', false, { total_amount: 399 }],
    ['that were cancelled', false, { status: 'cancelled' }],
    ['for another order', false, { purchase_order_id: demoId('purchase order:1') }],
    ['of the week before', false, { age: 7 }],
    ['of two months before, both scanned', true, { age: 59, isScanned: true }],
    ['of the months before, both scanned', false, { age: 61, isScanned: true }],
    ['for its order, of months before', true, { isOwn: true, total_amount: 420, age: 99 }],
    ['for its order, of less', false, { isOwn: true, total_amount: 399 }],
  ])(
    'after two bills %s that name no delivery',
    async (_, isAsked, {
      isOwn,
      isScanned,
      age = 0,
      ...columns
    }: { isOwn?: boolean; isScanned?: boolean; age?: number; [column: string]: unknown }) => {
      const [goods_receipt_id, id] = [await addReceipt(2100), newId()];
      const receipt = await offered(goods_receipt_id);
      if (!receipt) throw new Error('The receipt is not offered.');
      const documents = isScanned ? [await addDocument({}), await addDocument({})] : [];
      const earlier = [0, 1].map((daysAgo) => ({
        ...{ id: newId(), company_id: OASIS, bill_number: `${id}-${daysAgo}` },
        ...{ supplier_id: receipt.supplier?.id, total_amount: 2100 },
        purchase_order_id: isOwn ? receipt.purchase_order?.id : null,
        document_id: documents[daysAgo] ?? null,
        created_at: new Date(Date.now() - (daysAgo + age) * DAY_MS).toISOString(),
        ...columns,
      }));
      await insert('vendor_bills', earlier);
      const newestFirst = [`${id}-0`, `${id}-1`];
      expect(await askedAbout({ ...receipt, receipt_date: null })).toEqual(isAsked ? newestFirst : []);
      expect(await askedAbout({ ...receipt, total_amount: 0 })).toEqual([]);
    },
  );

  test('is not made where an earlier one is for the goods too: the receipt is tied to that, until it is rejected', async () => {
    const [id, earlier] = [await addReceipt(2100), await newBill(21_000)];
    await sql('update goods_receipts set status = status where id = $1', [id]);
    const standing = async () => [
      !!(await offered(id)),
      await sql('select from tasks where entity_id = $1 and status = $2', [id, 'todo']),
    ];
    expect(await standing()).toEqual([true, [{}]]);
    await expect(tieReceipt({ id }, { ...earlier, status: 'unpaid' })).rejects.toThrow(
      `${earlier.bill_number} has changed meanwhile`,
    );
    expect(await standing()).toEqual([true, [{}]]);
    await tieReceipt({ id }, earlier);
    expect(await standing()).toEqual([false, []]);
    await expect(tieReceipt({ id }, await newBill(21_000))).rejects.toThrow(ChangedMeanwhile);
    await updateVendorBillStatus(earlier.id, 'cancelled', 'rejected');
    expect(await standing()).toEqual([true, [{}]]);
  });

  test.each([
    [' SI_7 ', 'si_7 ', {}, 'refused'],
    ['SI-7', 'SI_7', {}, 'made'],
    ['', '', {}, 'made'],
    ['SI-7', 'SI-7', { source: 'grn' }, 'made'],
    ['SI-7', 'SI-7', { status: 'cancelled' }, 'made'],
  ])(
    'after the scanned invoice "%s", under the number "%s" %j, is %s',
    async (scanned, typed, columns, end) => {
      const [goods_receipt_id, id] = [await addReceipt(2100), newId()];
      const [supplier] = await sql('select supplier_id from goods_receipts where id = $1', [
        goods_receipt_id,
      ]);
      const earlier = {
        ...supplier,
        id,
        company_id: OASIS,
        bill_number: id,
        supplier_invoice_number: scanned,
      };
      await insert('vendor_bills', [{ ...earlier, source: 'document_ai', ...columns }]);
      const made = createVendorBillFromGRN(OASIS, { goods_receipt_id, supplier_invoice_number: typed });
      if (end === 'made') await made;
      else await expect(made).rejects.toThrow(`Invoice si_7 is already billed as ${id}.`);
      expect(await billsOf(goods_receipt_id)).toHaveLength(end === 'made' ? 1 : 0);
    },
  );

  test('is one request beside its reads, and leaves nothing when that is lost', async () => {
    const receipt = await addReceipt(2100);
    const network = cutNetwork('before it is sent', (request) => request === COMMIT);
    await expect(bill(receipt)).rejects.toThrow(NoAnswer);
    network.restore();
    expect(new Set(network.requests.filter((request) => !request.startsWith('GET')))).toEqual(
      new Set([COMMIT]),
    );
    expect(await billsOf(receipt)).toEqual([]);
  });

  test('that arrives after it was given up is not made', async () => {
    const [receipt, id] = [await addReceipt(2100), newId()];
    const late = holdBack(COMMIT);
    await expect(bill(receipt, id)).rejects.toThrow(NoAnswer);
    late.restore();
    await bill(receipt, id);
    await late.arrive();
    expect(await billsOf(receipt)).toHaveLength(1);
    expect(await journalOf(id)).toHaveLength(3);
  });

  test('whose journal is refused stands, and says so', async () => {
    await setRule(false);
    const made = await newBill(210);
    await setRule(true);
    expect([made.status, made.refused]).toEqual(['unpaid', [NO_RULE]]);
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
  ])('to reject, made in %s, frees the receipt and the scan', async (_, reject) => {
    const goods_receipt_id = await addReceipt(21_000);
    const document_id = await addDocument({ status: 'validated', extracted_data: { total_amount: 21_000 } });
    const supplier_id = await addSupplier();
    const billAgain = () =>
      createVendorBillFromDocument(OASIS, { document_id, supplier_id, goods_receipt_id });
    const { id } = await billAgain();
    await reject(id);
    await expect(recordBillPayment(id, 21_000)).rejects.toThrow('cancelled');
    await billAgain();
    for (const source of [goods_receipt_id, document_id])
      expect((await billsOf(source)).map(({ status }) => status)).toEqual(['cancelled', 'pending_approval']);
  });

  test('tells of a journal that was not posted', async () => {
    const { id } = await newBill(21_000);
    await setRule(false);
    expect(await approve(id)).toEqual([NO_RULE]);
    await setRule(true);
  });

  test('that landed unheard is made once, and a success for whoever repeats it', async () => {
    const { id } = await newBill(21_000);
    const restore = loseFrom(COMMIT);
    await expect(approve(id)).rejects.toThrow(NoAnswer);
    restore();
    expect(await approve(id)).toEqual([]);
    await expect(updateVendorBillStatus(id, 'cancelled', 'rejected')).rejects.toThrow('been approved');
    expect(await journalOf(id)).toHaveLength(3);
  });

  test('that arrives after another was made instead changes nothing', async () => {
    const { id } = await newBill(21_000);
    const late = holdBack(COMMIT);
    await expect(approve(id)).rejects.toThrow(NoAnswer);
    late.restore();
    await updateVendorBillStatus(id, 'cancelled', 'rejected');
    await late.arrive();
    expect([await billsOf(id), await journalOf(id)]).toMatchObject([[{ status: 'cancelled' }], []]);
  });
});

describe('a payment', () => {
  test('of all that an order has brought makes the order paid', async () => {
    const { id, purchase_order_id } = await newBill(2100);
    const standing = async () =>
      (
        await sql('select payment_status, amount_paid from purchase_orders where id = $1', [
          purchase_order_id,
        ])
      )[0];
    await pay(id, 600);
    expect(await standing()).toEqual({ payment_status: 'partial', amount_paid: 600 });
    await pay(id, 1500);
    expect(await standing()).toEqual({ payment_status: 'paid', amount_paid: 2100 });
  });

  test('of two cashiers at once adds up to the cent', async () => {
    const { id } = await newBill(2100.42);
    await pay(id, 0.12);
    expect(await billsOf(id)).toMatchObject([{ status: 'unpaid', payment_status: 'partial' }]);
    await Promise.all([pay(id, 1400.2), pay(id, 700.1)]);
    expect(await billsOf(id)).toMatchObject([
      { amount_paid: 2100.42, status: 'paid', payment_status: 'paid' },
    ]);
  });

  test('of one bill while another one is paid counts on their order, too', async () => {
    const [one, other] = [await newBill(2100), await newBill(2100)];
    const order = one.purchase_order_id;
    await sql('update vendor_bills set purchase_order_id = $1 where id = $2', [order, other.id]);
    const paid = ({ id }: typeof one) => `update vendor_bills set amount_paid = 2100 where id = '${id}'`;
    await overlapping(paid(one), paid(other));
    expect(await sql('select amount_paid from purchase_orders where id = $1', [order])).toEqual([
      { amount_paid: 4200 },
    ]);
  });

  test('whose answer gets lost is on its bill once', async () => {
    const [{ id }, paymentId] = [await newBill(2100), newId()];
    await pressUnheard(() => pay(id, 600, paymentId));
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
        vendor_name: 'KESTREL-100% Oak L.L.C.',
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
