import type { Database } from '../../server/postgres/database';

/**
 * Sales orders become invoices, and invoices the money that came in for them. Every statement takes the company as $1 and does
 * what is still to be done, so that it also serves a company that has grown.
 */

/** A company's transactions are numbered through, whatever their kind. */
export const NEXT_DIGITS = `(31415926 + row_number() over () + (select count(*) from transactions where company_id = $1))::text`;

/** What is paid and late depends on the order's id and age: most old invoices are settled, many new ones aren't. */
const INVOICE_ORDERS = `
  with seller as (select * from companies where id = $1),
  sold as (
    select o.*, line.operating_company_id, abs(hashtext(o.id || 'charged')) % 100 as luck, current_date - o.order_date as age,
      sum(line.taxable_amount + line.discount_amount) as gross, sum(line.discount_amount) as line_discount,
      sum(line.tax_amount) as tax, sum(line.final_price) as share
    from sales_orders o join sales_order_items line on line.order_id = o.id
    where o.company_id = $1 and o.status <> 'draft'
      and not exists (select from invoices where o.id in (sales_order_id, parent_sales_order_id))
    group by o.id, line.operating_company_id
  ),
  judged as (
    select *,
      case when status = 'cancelled' then case when luck < 60 then 'cancelled' else 'refunded' end
        when age < 10 and luck < 12 and status in ('confirmed', 'processing') then 'draft' end as settled,
      case when status = 'cancelled' then (luck >= 60)::int
        when age < 10 and luck < 12 then 0
        when luck < case when age > 120 then 88 when age > 45 then 70 else 35 end then 1
        when luck < case when age > 120 then 93 when age > 45 then 84 else 75 end then 0.5
        else 0 end as paid_part,
      case when luck % 11 > 0 then order_date + (array[0, 14, 30, 30, 45])[luck % 5 + 1] end as due_date
    from sold
  ),
  numbered as (
    select judged.*, entity.gstin, entity.state, coalesce(
        entity.invoice_prefix || to_char(order_date - interval '3 months', '-YY') || to_char(order_date + interval '9 months', 'YY-'),
        to_char(order_date, '"INV-"YYYY-')) as prefix
    from judged left join operating_companies entity on entity.id = judged.operating_company_id
  ),
  issued as (
    select left(invoice_number, -5) as prefix, count(*) as earlier from invoices where company_id = $1 group by 1
  ),
  counted as (
    select numbered.*, coalesce(earlier, 0) + row_number() over (partition by prefix order by created_at, id) as sequence
    from numbered left join issued using (prefix)
  )
  insert into invoices (id, company_id, invoice_number, invoice_date, due_date, sales_order_id, parent_sales_order_id, customer_id,
    customer_name, subtotal, discount_amount, tax_amount, total, paid_amount, status, operating_company_id, gstin, place_of_supply,
    created_by, created_at, updated_at)
  select md5(counted.id::text || coalesce(operating_company_id::text, ''))::uuid, $1, prefix || lpad(sequence::text, 5, '0'),
    order_date, due_date, case when not multi_entity_enabled then counted.id end, case when multi_entity_enabled then counted.id end,
    customer_id, customers.name, case when multi_entity_enabled then gross else original_price end,
    case when multi_entity_enabled then line_discount else counted.discount_amount end, tax, share, round(share * paid_part, 2),
    coalesce(settled, case when paid_part = 1 or share = 0 then 'paid' when due_date < current_date and luck % 2 = 0 then 'overdue'
      when paid_part > 0 then 'partial' else 'unpaid' end),
    operating_company_id, gstin, counted.state, coalesce(sales_representative_id, counted.created_by), counted.created_at, counted.created_at
  from counted cross join seller left join customers on customers.id = customer_id`;

const NOTE_ENTITY_SEQUENCES = `
  update operating_companies entity set invoice_sequence = (
    select coalesce(max(right(invoice_number, 5)::int), 0) from invoices
    where operating_company_id = entity.id and invoice_date >= entity.current_fy_start
  ) where company_id = $1`;

/** The sale of every invoice that the customer owes or has paid. */
const BOOK_SALES = `
  insert into transactions (company_id, operating_company_id, transaction_number, transaction_date, transaction_type, amount, coa_id,
    contra_coa_id, customer_id, sales_order_id, invoice_id, description, status, created_by, created_at)
  select $1, operating_company_id, 'JNL-' || ${NEXT_DIGITS}, invoice_date, 'journal', total, receivable.id, sales.id,
    customer_id, coalesce(sales_order_id, parent_sales_order_id), invoice.id, 'Sale ' || invoice_number, 'completed',
    invoice.created_by, invoice.created_at
  from invoices invoice
  join chart_of_accounts receivable on receivable.company_id = $1 and receivable.account_code = '1210'
  join chart_of_accounts sales on sales.company_id = $1 and sales.account_code = '4100'
  where invoice.company_id = $1 and invoice.status not in ('draft', 'cancelled', 'refunded')
    and not exists (select from transactions where invoice_id = invoice.id and transaction_type = 'journal')`;

/**
 * What was paid came in one or two parts, into the till, by card or by transfer. A driver's cash is handed in without a link to
 * the invoice, which already counts the payment on delivery.
 */
const RECEIVE_MONEY = `
  with due as (
    select invoice.*, abs(hashtext(invoice.id::text)) as luck, coalesce(sales_order_id, parent_sales_order_id) as order_id
    from invoices invoice
    where company_id = $1 and paid_amount > 0
      and not exists (select from transactions where company_id = $1 and transaction_type = 'receipt' and narration = invoice_number)
  ),
  parts as (
    select due.*, part, case part when 1 then round(paid_amount / (1 + luck % 2), 2)
        else paid_amount - round(paid_amount / (1 + luck % 2), 2) end as amount,
      least(current_date, invoice_date + (part - 1) * (5 + luck % 30)) as day,
      part > luck % 2 and luck % 7 < 2 as on_delivery,
      (array['cash', 'card', 'bank_transfer'])[luck / 7 % 3 + 1] as method
    from due cross join generate_series(1, 1 + luck % 2) part
  )
  insert into transactions (company_id, operating_company_id, transaction_number, transaction_date, transaction_type,
    transaction_subtype, amount, deposit_amount, account_id, coa_id, contra_coa_id, customer_id, sales_order_id, invoice_id,
    payment_method, reference_number, description, narration, status, created_at)
  select $1, operating_company_id, 'RCT-' || ${NEXT_DIGITS}, day, 'receipt', 'customer_payment', amount, amount,
    account.id, account.coa_id, receivable.id, customer_id, order_id, case when not on_delivery then parts.id end,
    case when on_delivery then 'cash' else method end,
    case when on_delivery then 'COD-' || substr(md5(parts.id::text), 1, 8) when method <> 'cash' then upper(substr(md5(parts.id::text), 9, 10)) end,
    'Customer Receipt', invoice_number, 'completed',
    least(now(), greatest(day + interval '6 hours' + luck % 500 * interval '1 minute', parts.created_at))
  from parts
  join accounts account on account.company_id = $1
    and account.account_type = case when on_delivery or method = 'cash' then 'cash' else 'bank' end and account.is_default
  join chart_of_accounts receivable on receivable.company_id = $1 and receivable.account_code = '1210'`;

const PAY_ON_DELIVERY = `
  insert into payments (company_id, payment_type, entity_type, entity_id, invoice_id, amount, payment_date, payment_method,
    reference_number, notes, is_cod_payment)
  select $1, 'received', 'customer', receipt.customer_id, invoice.id, amount, transaction_date, payment_method, reference_number,
    'COD payment collected during delivery', true
  from transactions receipt join invoices invoice on invoice.company_id = $1 and invoice_number = narration
  where receipt.company_id = $1 and reference_number like 'COD-%'
    and not exists (select from payments where payments.reference_number = receipt.reference_number)`;

const REFUND = `
  insert into transactions (company_id, operating_company_id, transaction_number, transaction_date, transaction_type,
    transaction_subtype, amount, withdrawal_amount, account_id, coa_id, contra_coa_id, customer_id, sales_order_id, payment_method,
    description, narration, status, created_at)
  select $1, operating_company_id, 'PMT-' || ${NEXT_DIGITS}, least(current_date, invoice_date + 9), 'payment',
    'refund_given', total, total, account.id, account.coa_id, receivable.id, customer_id, coalesce(sales_order_id, parent_sales_order_id),
    'bank_transfer', 'Refund Given', invoice_number, 'completed', least(now(), invoice.created_at + interval '9 days')
  from invoices invoice
  join accounts account on account.company_id = $1 and account.account_type = 'bank' and account.is_default
  join chart_of_accounts receivable on receivable.company_id = $1 and receivable.account_code = '1210'
  where invoice.company_id = $1 and invoice.status = 'refunded'
    and not exists (select from transactions where company_id = $1 and transaction_subtype = 'refund_given' and narration = invoice_number)`;

/** Each month's cash goes to the bank, but for what the till needs. */
const BANK_THE_CASH = `
  with taken as (
    select operating_company_id, date_trunc('month', transaction_date) + interval '1 month' as day,
      to_char(transaction_date, '"Cash of "FMMonth YYYY') as text, floor(sum(amount) * 0.9) as cash
    from transactions join accounts account on account.id = account_id
    where transactions.company_id = $1 and account.account_type = 'cash' and transaction_type = 'receipt'
    group by 1, 2, 3
  ),
  waiting as (
    select taken.*, cash - coalesce((
      select sum(amount) from transactions
      where company_id = $1 and transaction_type = 'transfer' and description = text
        and operating_company_id is not distinct from taken.operating_company_id), 0) as amount
    from taken where day <= now()
  )
  insert into transactions (company_id, operating_company_id, transaction_number, transaction_date, transaction_type,
    transaction_subtype, amount, account_id, to_account_id, coa_id, contra_coa_id, payment_method, description, status, created_at)
  select $1, operating_company_id, 'TRF-' || ${NEXT_DIGITS}, day, 'transfer', 'cash_to_bank', amount, till.id, bank.id, till.coa_id,
    bank.coa_id, 'cash', text, 'completed', least(now(), day + interval '7 hours')
  from waiting
  join accounts till on till.company_id = $1 and till.account_type = 'cash' and till.is_default
  join accounts bank on bank.company_id = $1 and bank.account_type = 'bank' and bank.is_default
  where amount > 0`;

const WRITE_JOURNALS =
  'select internal.write_journals($1, array(select id from transactions where company_id = $1))';

/**
 * What each transaction does to its two chart accounts: a customer's receipt lowers the receivable, all else adds to the second one.
 * The tax of a sale, which only its journal keeps apart, moves on from the second account to the tax that the company owes.
 * Bills have only their journals, which take what is owed off the payables, and their tax off the tax that the company owes.
 */
const MOVES = `
  moves as (
    select coa_id, operating_company_id, case when transaction_type in ('payment', 'transfer') then -amount else amount end as change
    from transactions where company_id = $1 and status <> 'cancelled'
    union all
    select contra_coa_id, operating_company_id,
      case when transaction_subtype in ('customer_payment', 'advance_receipt') then -amount else amount end
    from transactions where company_id = $1 and status <> 'cancelled'
    union all
    select moved.coa_id, sale.operating_company_id, change
    from transactions sale
    join shadow_ledger_entries tax on journal_id = sale.id and tax.account_id not in (sale.coa_id, contra_coa_id)
    cross join lateral (values (contra_coa_id, -tax.amount), (tax.account_id, tax.amount)) moved (coa_id, change)
    where sale.company_id = $1 and sale.status <> 'cancelled'
    union all
    select account_id, entry.operating_company_id, case when direction = 'debit' and normal_balance = 'debit' then amount else -amount end
    from shadow_ledger_entries entry join chart_of_accounts account on account.id = account_id
    where entry.company_id = $1 and source = 'vendor_bill'
  )`;

const BALANCE_CHART = `
  with ${MOVES}, sums as (select coa_id, sum(change) as balance from moves group by coa_id)
  update chart_of_accounts set current_balance = balance, updated_at = now() from sums where sums.coa_id = id`;

const BALANCE_ENTITIES = `
  with ${MOVES}
  insert into internal.coa_oc_balances (coa_id, operating_company_id, balance)
  select coa_id, operating_company_id, sum(change) from moves where coa_id is not null and operating_company_id is not null group by 1, 2
  on conflict (coa_id, operating_company_id) do update set balance = excluded.balance`;

const POST = [WRITE_JOURNALS, BALANCE_CHART, BALANCE_ENTITIES];

const KEEP_BOOKS = [
  INVOICE_ORDERS,
  NOTE_ENTITY_SEQUENCES,
  BOOK_SALES,
  RECEIVE_MONEY,
  PAY_ON_DELIVERY,
  REFUND,
  BANK_THE_CASH,
  ...POST,
];

/** Brings a company's invoices, receipts, journals and balances up to its sales orders. */
export const keepBooks = (db: Database, companyId: string) => run(db, companyId, KEEP_BOOKS);

/** Brings its journals and balances up to its transactions. */
export const postTransactions = (db: Database, companyId: string) => run(db, companyId, POST);

async function run(db: Database, companyId: string, statements: string[]) {
  // Until the tables are analysed the planner takes them for empty.
  await db.exec('set local enable_nestloop = off');
  for (const sql of statements) await db.query(sql, [companyId]);
  await db.exec('set local enable_nestloop = on');
}
