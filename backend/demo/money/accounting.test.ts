/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { sql } from '@backend/testing/rows';
import { roundToCents } from '@/ui/amounts/money';

test('the demo books agree to the cent', async () => {
  const [books] = await sql(`select
    (select count(*)::int from invoices where status <> 'cancelled' and paid_amount <>
      (select coalesce(sum(amount), 0) from transactions where invoice_id = invoices.id and transaction_type = 'receipt') +
      (select coalesce(sum(amount), 0) from payments where invoice_id = invoices.id)) as unpaid_receipts,
    (select count(*)::int from invoices where subtotal - discount_amount + tax_amount <> total) as lopsided_invoices,
    (select count(*)::int from accounts join chart_of_accounts chart on chart.id = coa_id
      where accounts.current_balance <> chart.current_balance) as strayed_accounts,
    (select count(*)::int from companies where (invoice_screen_stats(id) ->> 'total_outstanding')::numeric <>
      (select current_balance from chart_of_accounts where company_id = companies.id and account_code = '1210')) as strayed_receivables,
    (select count(*)::int from companies cross join lateral (
      select sum(total_amount - amount_paid) as owed from vendor_bills
      where company_id = companies.id and status in ('unpaid', 'partial', 'overdue')) bills
    join chart_of_accounts chart on chart.company_id = companies.id and chart.account_code = '2110'
    where owed is distinct from -chart.current_balance or owed is distinct from
      (select sum(case direction when 'credit' then amount else -amount end) from shadow_ledger_entries
        where account_id = chart.id)) as strayed_payables,
    (select count(*)::int from (select from shadow_ledger_entries group by journal_id
      having sum(case direction when 'debit' then amount else -amount end) <> 0) lopsided) as lopsided_journals`);
  expect(books).toEqual({
    unpaid_receipts: 0,
    lopsided_invoices: 0,
    strayed_accounts: 0,
    strayed_receivables: 0,
    strayed_payables: 0,
    lopsided_journals: 0,
  });
  const statuses = await sql(`select distinct status from invoices where company_id = (
    select id from companies where not multi_entity_enabled)`);
  expect(statuses).toHaveLength(7);
});

test('a sale that is booked at its delivery adds to what is owed, to what was earned and to the tax', async () => {
  const standing = () =>
    sql<{ company_id: string; account_code: string; current_balance: number }>(
      `select company_id, account_code, current_balance from chart_of_accounts where account_code in ('1210', '2500', '4100') order by 1, 2`,
    );
  const [sold] = await sql<{ id: string; company_id: string; total: number; tax: number }>(
    `select sale.id, sale.company_id, sum(total) as total, sum(invoices.tax_amount) as tax from sales_orders sale join invoices on parent_sales_order_id = sale.id
     where sale.status not in ('delivered', 'cancelled', 'completed') and invoices.status <> 'draft' group by sale.id limit 1`,
  );
  await sql('delete from transactions where transaction_type = $1 and sales_order_id = $2', [
    'journal',
    sold?.id,
  ]);
  const before = await standing();
  await sql("update sales_orders set status = 'delivered' where id = $1", [sold?.id]);
  const [total, tax] = [Number(sold?.total), Number(sold?.tax)];
  const change: Record<string, number> = { 1210: total, 2500: tax, 4100: total - tax };
  const expected = before.map((account) => ({
    ...account,
    current_balance: roundToCents(
      account.current_balance +
        (account.company_id === sold?.company_id ? (change[account.account_code] ?? 0) : 0),
    ),
  }));
  expect(await standing()).toEqual(expected);
});
