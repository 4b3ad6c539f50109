/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import * as assistant from '@/app/assistant/assistant';
import { cognitoSignIn } from '@/app/signin/identity';
import { fetchCrmOverview } from '@/crm/overview/overview';
import { fetchCrmSummaryDetail } from '@/crm/summary/summaryDetail';
import { fetchFinanceStats } from '@/finance/hub/financeStats';
import { normalizeChapters, normalizeStories } from '@/home/threads/normalisers';
import type { BusinessWidgetSet } from '@/home/widgets/widgetFigures';
import { withStock } from '@/inventory/catalogue/products';
import { needsRestocking } from '@/inventory/stock/stockTotals';
import { roundToCents } from '@/ui/amounts/money';
import { RECORD_KINDS } from '../recordKinds';
import { periodOf } from './periods';

/**
 * Sets who all later calls speak for, until the next sign-in. The assistant's functions take no
 * login, so the order of sign-ins and calls matters throughout these tests.
 */
const signIn = (login: string, company = 'oasis') =>
  cognitoSignIn(`${login}@${company}.example`, 'Showroom1!');
const deck = async () => (await assistant.fetchMyInsightDeck()).items;
const widgets = async (preset: string) => (await assistant.fetchMyWidgets({ preset })) as BusinessWidgetSet;

/**
 * Picks an order that the employee both sells and created and that has at least one transaction,
 * so that there is a receipt to show or to hide. Sorting by date and id makes the choice the same
 * on every run.
 */
async function orderOf(login: string) {
  const [order] = await sql<{ id: string }>(
    `select id from sales_orders sale where sales_representative_id = $1 and created_by = $1
     and exists (select from transactions where sales_order_id = sale.id) order by order_date, id`,
    [demoId(`user:${login}`)],
  );
  return order?.id ?? '';
}

// The year 2028 is a leap year, so yesterday and the end of last month are both 29 February. Weeks
// begin on Monday, and the current one ends today rather than on Sunday. A date that doesn't
// exist, such as 30 February, gives null instead of rolling over into March.
test.each([
  ['preset=yesterday', '2028-02-29', '2028-02-29'],
  ['preset=this_week', '2028-02-28', '2028-03-01'],
  ['preset=last_week', '2028-02-21', '2028-02-27'],
  ['preset=last_month', '2028-02-01', '2028-02-29'],
  ['preset=custom&from=2027-11-01&to=2027-11-30', '2027-11-01', '2027-11-30'],
  ['preset=custom&from=2027-02-30&to=2027-03-30', null, null],
  ['preset=soon', null, null],
])('on the first of March, %s is %s to %s', (query, from, to) =>
  expect(periodOf(new URLSearchParams(query), '2028-03-01')).toEqual(from && { from, to }),
);

test.each(['layla', 'sara', 'bilal', 'nadia', 'reem', 'hana'])(
  '%s can verify every figure and open every journey',
  async (login) => {
    await signIn(login);
    const items = await deck();
    // More than one item is required, because the loop below would pass on an empty deck without
    // checking anything.
    expect(items.length).toBeGreaterThan(1);
    for (const { claim_ids, title, subject_type, subject_id, thread, journey } of items) {
      for (const id of Object.values(claim_ids)) {
        const { claim, definitionChecks } = await assistant.fetchClaimAudit(id);
        // The title shows the figure rounded to a whole number with separators, so a value of
        // 12,345.60 is looked for as “12,346”.
        expect(title).toContain(Math.round(claim.value).toLocaleString('en-US'));
        expect(definitionChecks.filter(({ passed }) => !passed)).toEqual([]);
      }
      // Plain insights have no story page, so only threads and journeys go on to the check below.
      if (!thread && !journey) continue;
      const page = await (subject_type === 'domain'
        ? assistant.fetchDomainStory(subject_id)
        : assistant.fetchThreadStory(subject_type, subject_id));
      expect(normalizeStories(page.stories).length).toBeGreaterThan(0);
    }
  },
);

// The second value is a SQL condition that goes into the query as it stands. Sara sees an order if
// she is its representative or its creator; either is enough.
test.each([
  ['layla', 'true'],
  ['sara', `'${demoId('user:sara')}' in (sales_representative_id, created_by)`],
])('the sales of %s are those of the orders that the role sees', async (login, sees) => {
  await signIn(login);
  const { period, widgets: tiles } = await widgets('last_month');
  const [rows] = await sql<{ sum: number; count: number }>(
    `select sum(grand_total), count(*) from sales_orders
     where company_id = $1 and order_date between $2 and $3 and status <> 'cancelled' and ${sees}`,
    [demoId('company:oasis'), period?.from, period?.to],
  );
  const [sales, orders] = ['sales', 'orders'].map((id) => tiles.find(({ binding_id }) => binding_id === id));
  // The sum over no rows is null in SQL while the count is 0, so only the sum needs a fallback.
  expect([sales?.value, orders?.value]).toEqual([rows?.sum ?? 0, rows?.count]);
  // The points of the series must add up to the tile's figure. They are added as floating-point
  // numbers, hence the comparison by closeness.
  expect(sales?.series?.reduce((sum, { value }) => sum + Number(value), 0)).toBeCloseTo(rows?.sum ?? 0);
});

test.each([
  ['layla', 'oasis'],
  ['arjun', 'meridian'],
])(
  'for %s, Home, the assistant, the CRM and the finance hub tell the same figures',
  async (login, company) => {
    await signIn(login, company);
    const companyId = demoId(`company:${company}`);
    const { period, widgets: tiles } = await widgets('this_month');
    const { from = '', to = '' } = period ?? {};
    // The earlier period is required by the call but plays no part here, since only current
    // figures are compared; it simply repeats the same dates.
    const crm = await fetchCrmOverview(companyId, { from, to, prevFrom: from, prevTo: to });
    const finance = await fetchFinanceStats(companyId, 'all');
    const tile = (id: string) => tiles.find(({ binding_id }) => binding_id === id)?.value;
    // Both lists are in the same order, tile by tile, so an entry added to one needs its partner
    // at the same place in the other.
    expect(['orders', 'quotes', 'leads', 'receivables'].map(tile)).toEqual([
      crm.orders_payments.total,
      crm.quote_to_order.quotes,
      crm.kpis.inquiries.current,
      finance?.receivables_outstanding,
    ]);
    const overdue = (await deck()).find(({ category }) => category === 'receivables');
    // The text stops at “invoice” so that it matches the singular and the plural alike.
    expect(overdue?.title).toContain(`on ${finance?.invoices_overdue_count} invoice`);

    // An order that was agreed and not yet invoiced is owed, but it is no receivable.
    const { rows } = await fetchCrmSummaryDetail(companyId, 'payments', '2000-01-01', to);
    // Reaches the customers' debt in two ways: from the party balances, and as the draft invoices
    // plus the receivables of the finance hub. Both must equal what the CRM lists as due.
    const [owed] = await sql<{ balance: number; invoiced: number }>(
      `select sum(balance) as balance, (
       select coalesce(sum(total), 0) from invoices where company_id = $1 and status = 'draft'
     ) + $2::numeric as invoiced from get_party_balances($1, 'customer')`,
      [companyId, finance?.receivables_outstanding],
    );
    // Rows without a balance add nothing. The total is rounded to cents below, because adding
    // floating-point numbers can leave a tiny remainder that `toEqual` would not forgive.
    const due = rows.reduce((sum, { balance }) => sum + (balance ?? 0), 0);
    expect(owed).toEqual({ balance: roundToCents(due), invoiced: roundToCents(due) });
  },
);

test('the low stock that an insight tells of is that of the inventory to which it leads', async () => {
  await signIn('layla');
  // Counts with the inventory's own functions instead of the insight's SQL, so that the two ways
  // of working out low stock are checked against each other.
  const alerts = withStock(
    await sql('select * from products where company_id = $1 and not is_deleted', [demoId('company:oasis')]),
    await sql('select * from warehouse_stock'),
  ).filter(needsRestocking);
  expect((await deck()).map(({ title }) => title)).toContain(`${alerts.length} products are low on stock`);
});

test('HR reads first which compliance alert is due longest, and escalated ones count too', async () => {
  await signIn('hana');
  // Of the five alerts three are named, oldest due date first, and the remaining 5 - 3 = 2 are
  // summed up in the last line.
  expect(await deck()).toContainEqual(
    expect.objectContaining({
      title: '5 compliance alerts are open',
      narrative: 'Residence visa has expired\nLabor card expires\nDriving licence expires\nand 2 more',
    }),
  );
});

test("the pages of a domain's deck meet, and each chapter begins where it says", async () => {
  await signIn('layla');
  const { total, chapters } = await assistant.fetchDomainStory('domain_sales');
  const stories = [];
  // Fetches five stories at a time until the total is reached; a total of 12 would take the
  // offsets 0, 5 and 10. As many different ids as the total then prove that no page repeats or
  // skips a story.
  for (let offset = 0; offset < Number(total); offset += 5)
    stories.push(...normalizeStories((await assistant.fetchDomainStory('domain_sales', offset, 5)).stories));
  expect(new Set(stories.map(({ subject_id }) => subject_id)).size).toBe(total);
  const places = normalizeChapters(chapters);
  expect(places.length).toBeGreaterThan(1);
  // A chapter's `offset` and `n` must cut out of the whole deck a stretch that holds stories of
  // its own type only.
  for (const { subject_type, offset, n } of places)
    expect(stories.slice(offset, offset + n).filter((story) => story.subject_type !== subject_type)).toEqual(
      [],
    );
});

test('an order and what is said of it reach nobody who may not see it, nor its receipts a salesperson', async () => {
  const id = await orderOf('sara');
  const subject = { subjectType: 'sales_order', subjectId: id };
  // Reads the thread anew for whoever is signed in when it is called, so the same helper serves
  // both layla and sara.
  const kinds = async () =>
    normalizeStories((await assistant.fetchThreadStory('sales_order', id)).stories).map(
      ({ doc_kind }) => doc_kind,
    );
  await signIn('layla');
  expect(await kinds()).toContain('receipt');
  await signIn('sara');
  expect((await kinds())[0]).toBe('sales_order');
  expect(await kinds()).not.toContain('receipt');

  // One colleague from another job, one driver and one employee of another company: each is
  // refused for the same order.
  for (const [login, company] of [['omar'], ['bilal'], ['arjun', 'meridian']] as const) {
    await signIn(login, company);
    // The story answers with `ok: false` where the comment and reaction calls reject with status
    // 403, so the two need different expectations.
    expect(await assistant.fetchThreadStory('sales_order', id)).toEqual({
      ok: false,
      error: 'not_authorized',
    });
    // These are functions and not promises, so that each request starts only when its own
    // expectation is there to catch the rejection.
    for (const call of [
      () => assistant.listFeedComments('sales_order', id),
      () => assistant.addFeedComment({ ...subject, content: 'Hello' }),
      () => assistant.toggleFeedSocial({ ...subject, kind: 'appreciate' }),
    ])
      await expect(call()).rejects.toMatchObject({ status: 403 });
  }
});

test('a driver is told of his own stops only', async () => {
  await signIn('bilal');
  // Insights are filtered out, since they carry neither a thread nor a journey. What is left must
  // be the delivery domain alone.
  expect(
    (await deck()).filter(({ thread, journey }) => thread || journey).map(({ subject_id }) => subject_id),
  ).toEqual(['domain_delivery']);
  const { stories } = await assistant.fetchDomainStory('domain_delivery', 0, 50);
  // 50 is the largest page that the server gives. The set folds all stops into their distinct
  // owners, so one stop of a colleague would add a second name.
  expect(new Set(normalizeStories(stories).map(({ owner_name }) => owner_name?.split(' ')[0]))).toEqual(
    new Set(['Bilal']),
  );
  expect(await assistant.fetchDomainStory('domain_finance')).toMatchObject({ ok: false });
});

test('no record of any kind, and no customer, is told by its id to a stranger', async () => {
  // Ends in an unfinished comparison to which each owner column is added below. `is distinct from`
  // also accepts records whose owner is null, which a plain `<>` would drop.
  const others = `company_id = '${demoId('company:oasis')}' and $1 is distinct from`;
  for (const [login, company] of [['sara'], ['bilal'], ['arjun', 'meridian']] as const) {
    await signIn(login, company);
    // Customers are not among the record kinds, so they are given the same shape here to run
    // through the same loop.
    const customers = {
      type: 'customer',
      table: 'customers',
      owners: ['assigned_sales_rep_id', 'created_by'],
      only: 'true',
    };
    for (const { type, table, owners, only = 'true' } of [...RECORD_KINDS, customers]) {
      const [record] = await sql<{ id: string }>(
        `select id from ${table} r where ${only} and ${owners.map((owner) => `${others} ${owner}`).join(' and ')} limit 1`,
        [demoId(`user:${login}`)],
      );
      // Without a colleague's record the refusals below would prove nothing, so its absence stops
      // the test.
      if (!record) throw new Error(`The demo has no ${type} of a colleague`);
      expect(await assistant.fetchThreadStory(type, record.id)).toMatchObject({ ok: false });
      expect(await assistant.fetchThreadSectionStory(type, record.id, 'invoice')).toMatchObject({
        ok: false,
      });
      await expect(assistant.listFeedComments(type, record.id)).rejects.toMatchObject({ status: 403 });
    }
  }
});

test('what is said of a domain stays in its company', async () => {
  // Both companies have a domain with this same id, so only the company can keep their comments
  // apart.
  const said = async () => (await assistant.listFeedComments('domain', 'domain_finance')).comments;
  await signIn('layla');
  const { comment } = await assistant.addFeedComment({
    subjectType: 'domain',
    subjectId: 'domain_finance',
    content: 'Ours',
  });
  expect(await said()).toContainEqual(comment);
  await signIn('arjun', 'meridian');
  expect(await said()).not.toContainEqual(comment);
});

test('one who may look at deliveries, and neither drives nor dispatches, is told of them all', async () => {
  const planned = async () => (await assistant.fetchDomainStory('domain_delivery')).total;
  // Gives the role of reem the right to view deliveries, without making her a driver or a
  // dispatcher.
  await sql(
    `insert into mobile_screen_permissions (company_id, role_id, screen_name, can_view)
     select company_id, role_id, 'deliveries', true from users where id = $1`,
    [demoId('user:reem')],
  );
  await signIn('layla');
  const all = await planned();
  // Guards the comparison below, which would also hold if both saw nothing.
  expect(all).toBeGreaterThan(0);
  await signIn('reem');
  expect(await planned()).toBe(all);
});

test("a lead of the small hours counts on the company's day", async () => {
  // Half past midnight at +04 is 20:30 on 1 March in UTC. Counted by the UTC day, the lead would
  // miss the period of 2 March and the tile would show 0.
  await sql(
    `update crm_leads set created_at = '2020-03-02 00:30+04'
     where id = (select id from crm_leads where company_id = $1 and not is_deleted limit 1)`,
    [demoId('company:oasis')],
  );
  await signIn('layla');
  const day = { preset: 'custom', from: '2020-03-02', to: '2020-03-02' };
  const { widgets: tiles } = (await assistant.fetchMyWidgets(day)) as BusinessWidgetSet;
  expect(tiles.find(({ binding_id }) => binding_id === 'leads')?.value).toBe(1);
});

test("an appreciation is counted for all and can be taken back; a save is one's own", async () => {
  const subject = { subjectType: 'domain', subjectId: 'domain_sales' };
  // Reads the reactions through the deck of whoever is signed in, so `i_appreciated` and `i_saved`
  // change with the reader while the counts do not.
  const social = async () =>
    (await deck()).find(({ subject_id }) => subject_id === subject.subjectId)?.social;
  await signIn('sara');
  await assistant.toggleFeedSocial({ ...subject, kind: 'appreciate' });
  await assistant.toggleFeedSocial({ ...subject, kind: 'save', occurrenceId: 'thread:domain_sales' });
  expect(await social()).toMatchObject({ i_appreciated: true, i_saved: true, appreciate_count: 1 });
  await signIn('layla');
  expect(await social()).toMatchObject({
    i_appreciated: false,
    i_saved: false,
    appreciate_count: 1,
    follower_names: ['Sara Haddad'],
  });
  await signIn('sara');
  // The same call a second time takes the appreciation back. The save is still in place, yet the
  // follower count falls to 0: saving does not make a follower.
  await assistant.toggleFeedSocial({ ...subject, kind: 'appreciate' });
  expect(await social()).toMatchObject({ i_appreciated: false, appreciate_count: 0, follower_count: 0 });
});
