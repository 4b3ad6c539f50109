import type { Database } from '../../server/postgres/database';

const INVENTORY = '1300';

/** Which accounts a stock adjustment posts to, by their codes. */
const RULES = [
  ['inventory_writeoff', '5510', INVENTORY],
  ['inventory_gain', INVENTORY, '4500'],
  ['cogs_recorded', '5001', INVENTORY],
  ['cogs_reversal', INVENTORY, '5001'],
];

export async function seedStockRules(db: Database) {
  for (const rule of RULES) {
    await db.query(
      `insert into account_mappings (company_id, event_type, debit_account_id, credit_account_id)
       select company_id, $1, debit.id, credit.id
       from chart_of_accounts debit join chart_of_accounts credit using (company_id)
       where debit.account_code = $2 and credit.account_code = $3`,
      rule,
    );
  }
}
