/**
 * One sale from the front desk to the last payment. Each step is tapped by the employee whose job it is; SQL only checks the
 * result.
 */
import { sql } from '@backend/testing/rows';
import { orderBeds, receiveBeds } from './mainRoad/buying';
import { dispatch, drive, handOver, makeReady, settle } from './mainRoad/delivering';
import { crm, financeHub, ledger, payablesBooked, stock, watch } from './mainRoad/figures';
import { approveBill, billReceipts, payBills } from './mainRoad/paying';
import { CHAIR, CUSTOMER } from './mainRoad/sale';
import {
  approveFromQueue,
  collectInstalment,
  convert,
  discountNotice,
  fillCart,
  quoteWithDiscount,
  sendQuote,
  takeDeposit,
  welcome,
} from './mainRoad/selling';
import { closeApps, openApp, restartApp } from './support/app';
import { expectArrivedOnce } from './support/deliveries';
import { button, enter, openTool, press, sees } from './support/taps';

afterAll(closeApps);

/**
 * BOUGHT is three beds at 5,200.20, which is 15,600.60, plus 5 % VAT of 780.03. SOLD is 29,148.85
 * plus VAT of 1,457.44. The ledger check below uses the same parts: the till gains 30,606.29 -
 * 16,380.63 = 14,225.66, and VAT moves by 780.03 - 1,457.44 = -677.41.
 */
const [SOLD, BOUGHT] = [30_606.29, 16_380.63];
const [TILL, VAT, SALES, PURCHASES] = ['1010', '2500', '4100', '5010'];

test('chairs and made-to-order beds are sold, bought, delivered and paid, and every figure agrees to the cent', async () => {
  const [reem, sara, khalid, layla, nadia] = await Promise.all([
    openApp('reem'),
    openApp('sara'),
    openApp('khalid'),
    openApp('layla'),
    openApp('nadia'),
  ]);
  // The figures must be read before the first step of the sale, because each later check compares
  // with this reading. The demo data's own totals therefore don't matter. The three screens belong
  // to different employees, so the readings can run side by side.
  const [hubMoved, ledgerMoved, stockMoved, crmMoved] = await Promise.all([
    watch(() => financeHub(nadia)),
    watch(ledger),
    watch(() => stock(layla)),
    watch(() => crm(khalid)),
  ]);
  // Unlike the other checks this one compares whole balances, not movements: the screen, the chart
  // of accounts and the ledger lines must show the same debt.
  const expectPayablesBooked = async () => {
    const { Payables: owed = 0 } = await financeHub(nadia);
    expect(await payablesBooked()).toEqual({ chart: owed, ledger: owed });
  };

  await welcome(reem, sara);
  await reem.close();
  await fillCart(sara);
  // Khalid's wait runs alongside the quote, so his notice may come up before Sara's steps have
  // ended.
  const [quote] = await Promise.all([
    quoteWithDiscount(sara, CHAIR, '400.55'),
    discountNotice(khalid).waitFor(),
  ]);
  await press(sara, new RegExp(quote));
  const waiting = sara.getByText('Discount exceeds the allowed limit — awaiting manager approval');
  await waiting.waitFor();
  // Khalid's approval passes the quote on: Layla approves only after her own notice has come.
  await Promise.all([approveFromQueue(khalid, quote), discountNotice(layla).waitFor()]);
  await approveFromQueue(layla, quote);
  // Sara does nothing on her page meanwhile; the text has to go by itself after the approvals.
  await waiting.waitFor({ state: 'detached' });
  await sendQuote(sara, quote);
  await convert(sara);
  await sees(sara, 'AED 30,606.29');
  await sees(sara, 'Unpaid');
  const order = await sara
    .getByText(/^SO-[\d-]+$/)
    .filter({ visible: true })
    .last()
    .innerText();

  const [yusuf, farah, tariq] = await Promise.all([openApp('yusuf'), openApp('farah'), openApp('tariq')]);
  const [deposit] = await Promise.all([takeDeposit(yusuf, order), orderBeds(farah)]);
  // 30,606.29 less the deposit of 2,000 leaves 28,606.29. The beds are ordered by now but not
  // owed: a moved Payables would fail this check, since figures that are not named must stand
  // still.
  await hubMoved({ 'Cash In': 2000, Receivables: 28_606.29 });
  await Promise.all([collectInstalment(yusuf, quote), receiveBeds(tariq)]);

  await billReceipts(farah);
  await farah.close();
  await approveBill(nadia);
  // The instalment adds 10,000 to the deposit, which leaves 18,606.29 for the driver to collect.
  // Payables holds both bills.
  await hubMoved({ 'Cash In': 12_000, Receivables: 18_606.29, Payables: BOUGHT });
  await expectPayablesBooked();
  // Only the two opened apps are taken from the result; paying the bills and making the order
  // ready just have to finish before the delivery goes on.
  const [samir, imran] = await Promise.all([
    openApp('samir'),
    openApp('imran'),
    payBills(nadia),
    makeReady(tariq, order),
  ]);

  // The note's number is what the employees search for, and its id is needed for the arrival check
  // and the payment reference.
  const [note = { id: '', dn_number: '' }] = await sql<{ id: string; dn_number: string }>(
    'select note.id, dn_number from delivery_notes note join sales_orders sold on sold.id = sales_order_id where order_number = $1',
    [order],
  );
  await dispatch(samir, note.dn_number);
  await drive(imran);
  await handOver(imran, yusuf);
  await expectArrivedOnce(note.id, 18_606.29);
  await settle(yusuf, note.dn_number);

  // 2,000 + 10,000 + 18,606.29 makes the full price. Receivables and Payables are not named, so
  // both must be back at their first reading.
  await hubMoved({ 'Cash In': SOLD, 'Cash Out': BOUGHT });
  await expectPayablesBooked();
  // Receivables and payables are back where they were.
  await ledgerMoved({ [TILL]: 14_225.66, [VAT]: -677.41, [SALES]: -29_148.85, [PURCHASES]: 15_600.6 });
  await stockMoved({ chairs: -3 });
  await crmMoved({ 'Total Customers': 1, 'Total Orders': 1, Revenue: SOLD });

  await openTool(yusuf, 'Invoices');
  await press(yusuf, /AED\s30,606.29/);
  // The payment's reference is made of the first eight characters of the delivery note's id.
  await sees(yusuf, `COD-${note.id.slice(0, 8)}`);
  await sees(yusuf, 'AED 18,606.29');
  await sees(yusuf, '100% paid');
  expect(await button(yusuf, 'Collect').count()).toBe(0);

  await openTool(nadia, 'Transactions');
  // A row without a third entry has the same amount on both sides. The sale's credit is the price
  // without VAT, so it differs from its debit.
  for (const [journal, debit, credit = debit] of [
    [`SJ-${deposit}`, '2,000.00'],
    ['SJ-JNL-SALE-', '30,606.29', '29,148.85'],
    ['SJ-RCT-COD-', '18,606.29'],
  ]) {
    await press(nadia, new RegExp(`^${journal}.*${CUSTOMER}`));
    for (const text of [`Dr AED ${debit}`, `Cr AED ${credit}`, 'Balanced']) await sees(nadia, text);
    await nadia.getByRole('dialog').waitFor();
    await nadia.keyboard.press('Escape');
    // The dialog must be gone before the next round, or its 'Balanced' could be taken for that of
    // the next journal.
    await nadia.getByRole('dialog').waitFor({ state: 'detached' });
  }

  await openTool(sara, 'Customers');
  await press(sara, 'Search');
  await enter(sara, 'Search customers...', CUSTOMER);
  await press(sara, new RegExp(`^${CUSTOMER}.*1 orders`));
  await sara.getByLabel('Total Spent: AED 30,606.29').waitFor();
  await sara.getByLabel('Outstanding: AED 0.00').waitFor();

  // Home keeps its posts for two minutes, and a browser has no pull to read them sooner.
  await restartApp(sara);
  const post = button(sara, `${order} for ${CUSTOMER}`);
  // The `s` flag lets `.*` run across the lines of the post, and `\s` also accepts a no-break
  // space before the amount.
  expect(await post.innerText()).toMatch(
    /Delivered.*Order total\s*AED\s30,606\.29\s*Left to pay\s*AED\s0\.00/is,
  );
});
