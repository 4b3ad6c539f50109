/*
 * Builds SQL that gives one company a year of money going out of its default bank account, and
 * runs it. `pay` wraps a query of due rows into an insert of payments, and the bills, salaries and
 * suppliers each supply such a query; `INVEST` stands apart as a single receipt. The statements
 * share two parameters: $1 is the company and $2 the scale. The company, its default bank account
 * and its chart of accounts must exist beforehand, because the inner joins drop a row without a
 * match instead of failing.
 */
import type { Database } from '../../server/postgres/database';
import { NEXT_DIGITS } from './books';

/** What a showroom pays every month: the chart account, the day, and the amount in the company's money. */
const MONTHLY = [
  ['Showroom rent', '5130', 1, 38_000],
  ['Electricity and water', '5140', 12, 4_350.75],
  ['Internet and telephones', '5140', 15, 1_149.5],
  ['Social media campaign', '5170', 7, 6_200],
  ['Window cleaning', '5190', 20, 850],
  ['Fuel for the vans', '5220', 9, 1_284.6],
  ['Fuel for the vans', '5220', 23, 1_371.25],
  ['Tea, water and flowers', '5150', 5, 312.4],
  ['Card terminal fees', '5320', 28, 486.9],
] as const;

/**
 * The select in `pay` fills these by position, so a column added or moved here must be added or
 * moved there too.
 */
const columns = `company_id, operating_company_id, transaction_number, transaction_date, transaction_type, transaction_subtype,
  amount, withdrawal_amount, account_id, coa_id, contra_coa_id, supplier_id, employee_id, is_expense, payment_method, description,
  narration, status, created_at`;

/** One payment out of the company's bank for every row of `due`, which has a code, day, amount, subtype, party and text. */
const pay = (due: string) => `
  with due as (${due})
  insert into transactions (${columns})
  select $1, company.default_operating_company_id, 'PMT-' || ${NEXT_DIGITS}, day, 'payment', subtype, amount, amount, account.id,
    account.coa_id, cost.id, supplier, employee, subtype <> 'vendor_payment', 'bank_transfer', text, text,
    case when abs(hashtext(text || day)) % 40 = 0 then 'cancelled'
      -- A supplier's bill counts as paid with its payment, so the books must hold that payment too.
      when day > current_date - 5 and supplier is null then 'pending' else 'completed' end,
    least(now(), day + interval '8 hours')
  from due join companies company on company.id = $1
  join accounts account on account.company_id = $1 and account.account_type = 'bank' and account.is_default
  join chart_of_accounts cost on cost.company_id = $1 and cost.account_code = due.code
  where day between current_date - 365 and current_date
  order by day`;

/**
 * Thirteen firsts of a month, the current one included; `pay` then cuts the days to the last 365.
 * On 10 March a bill of the 12th is kept for last March, 363 days back, and dropped for this
 * March, which is still ahead.
 */
const MONTHS = `generate_series(date_trunc('month', now()) - interval '12 months', now(), interval '1 month') month`;

/**
 * The series gives the first of the month, hence the minus 1: day 12 is the first plus 11. The
 * highest day is 28, so no bill slips out of February. Texts go into the SQL between single quotes
 * and must not contain one.
 */
const PAY_BILLS = pay(`
  select code, month::date + day_of_month - 1 as day, round(cost * $2, 2) as amount,
    case code when '5320' then 'loan_interest' when '5150' then 'petty_cash' else 'expense_paid' end as subtype,
    null::uuid as supplier, null::uuid as employee, text
  from (values ${MONTHLY.map(([text, code, day, cost]) => `('${text}', '${code}', ${day}, ${cost})`).join(', ')})
    as bill(text, code, day_of_month, cost)
  cross join ${MONTHS}`);

/**
 * The first plus 26 days is the 27th. A recorded salary is taken as it is; just the fallback of
 * 5000 is multiplied by the scale.
 */
const PAY_SALARIES = pay(`
  select '5110' as code, month::date + 26 as day, coalesce(basic_salary, 5000 * $2::numeric) as amount,
    'salary_payment' as subtype, null::uuid as supplier, id as employee, to_char(month, '"Salary "FMMonth YYYY') as text
  from wos_workers cross join ${MONTHS} where company_id = $1 and is_active`);

/**
 * The day hangs on the name alone, so a supplier is paid on the same day of each month, from the
 * 1st to the 27th. Name and month together decide the amount and leave out about one month in
 * three. A remainder of 123456 gives 1234.56 + 900 = 2134.56 before scaling.
 */
const PAY_SUPPLIERS = pay(`
  select '2110' as code, month::date + abs(hashtext(name)) % 27 as day,
    round((abs(hashtext(name || month)) % 700000 / 100.0 + 900) * $2, 2) as amount,
    'vendor_payment' as subtype, id as supplier, null::uuid as employee, 'Supplier Payment' as text
  from suppliers cross join ${MONTHS} where company_id = $1 and abs(hashtext(name || month)) % 3 > 0`);

/**
 * Dated one day before the earliest payment that `pay` lets through, so the account holds money
 * before any leaves it.
 */
const INVEST = `
  insert into transactions (company_id, operating_company_id, transaction_number, transaction_date, transaction_type,
    transaction_subtype, amount, deposit_amount, account_id, coa_id, contra_coa_id, payment_method, description, status, created_at)
  select $1, company.default_operating_company_id, 'RCT-' || ${NEXT_DIGITS}, current_date - 366, 'receipt', 'investment_received',
    round(2500000 * $2, 2), round(2500000 * $2, 2), account.id, account.coa_id, capital.id, 'bank_transfer', 'Capital Contribution',
    'completed', now() - interval '366 days'
  from companies company
  join accounts account on account.company_id = $1 and account.account_type = 'bank' and account.is_default
  join chart_of_accounts capital on capital.company_id = $1 and capital.account_code = '3100'
  where company.id = $1`;

/** A year of rent, salaries and suppliers. `scale` turns dirhams into the company's money. */
export async function seedExpenses(db: Database, companyId: string, scale: number) {
  for (const sql of [INVEST, PAY_BILLS, PAY_SALARIES, PAY_SUPPLIERS]) await db.query(sql, [companyId, scale]);
}
