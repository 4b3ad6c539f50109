import type { Database } from '../../server/postgres/database';

/** The event, its debit and its credit account. On the payment form the chosen cash or bank account takes the place of 1010. */
const RULES = [
  ['payment_received', '1010', '1210'],
  // The posting engine lowers the account that an advance credits, as it does for any money of a customer's.
  ['advance_receipt', '1010', '1210'],
  ['capital_contribution', '1010', '3100'],
  ['refund_received', '1010', '5030'],
  ['other_receipt', '1010', '4500'],
  ['payment_made', '2110', '1010'],
  ['expense_paid', '5999', '1010'],
  ['salary_paid', '5110', '1010'],
  ['owner_withdrawal', '3400', '1010'],
  ['loan_interest_paid', '5320', '1010'],
  ['refund_given', '1210', '1010'],
  ['petty_cash', '5999', '1020'],
];

/** Name, code, what belongs in it, and the account that it debits; without one the posting rule decides. */
const CATEGORIES = [
  ['Rent', 'RENT', 'Showroom and warehouse', '5130'],
  ['Utilities', 'UTIL', 'Electricity, water, internet', '5140'],
  ['Pantry and Supplies', 'SUPP', 'Tea, flowers, stationery', '5150'],
  ['Insurance', 'INSU', 'Stock, vans and staff', '5160'],
  ['Marketing', 'MKTG', 'Campaigns and fairs', '5170'],
  ['Legal and Audit', 'PROF', 'Lawyers, auditors, licences', '5180'],
  ['Cleaning and Repairs', 'MAIN', 'Upkeep of the showroom', '5190'],
  ['Fuel', 'FUEL', 'Delivery vans', '5220'],
  ['Travel', 'TRAV', 'Visits to makers and fairs', '5230'],
  ['Salaries', 'SALA', 'Monthly pay', '5110'],
  ['Miscellaneous', 'MISC', 'What fits nowhere else', ''],
];

const values = (rows: string[][]) => `values ${rows.map((row) => `('${row.join("', '")}')`).join(', ')}`;

/** What the office has set up for the payment form, in every company. The year's expenses get their categories. */
export async function seedFinance(db: Database) {
  await db.exec(`
    insert into company_settings (company_id, multi_entity_enabled) select id, multi_entity_enabled from companies
    on conflict (company_id) do update set multi_entity_enabled = excluded.multi_entity_enabled`);
  await db.exec(`
    insert into account_mappings (company_id, event_type, debit_account_id, credit_account_id)
    select debit.company_id, event, debit.id, credit.id
    from (${values(RULES)}) as rule(event, debit_code, credit_code)
    join chart_of_accounts debit on debit.account_code = debit_code
    join chart_of_accounts credit on credit.account_code = credit_code and credit.company_id = debit.company_id`);
  await db.exec(`
    insert into expense_categories (company_id, category_name, category_code, description, coa_id)
    select companies.id, category.name, category.code, category.text, account.id
    from companies cross join (${values(CATEGORIES)}) as category(name, code, text, debit_code)
    left join chart_of_accounts account on account.company_id = companies.id and account_code = debit_code`);
  await db.exec(`
    update transactions set expense_category_id = category.id
    from expense_categories category where is_expense and category.coa_id = contra_coa_id`);
}
