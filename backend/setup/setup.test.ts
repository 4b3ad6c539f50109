/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { sql } from '@backend/testing/rows';

const run = (name: string) => sql(readFileSync(join(__dirname, `${name}.sql`), 'utf8'));

test('a new company has the rights and the money rules of the demo company, and each employee once', async () => {
  await run('company');
  await run('employees');
  await run('employees');
  const rows = (company: string) =>
    sql(
      `select roles.name, lower(screen_name) as screen, can_create, can_edit, can_delete, can_approve, data_scope
       from companies join roles on roles.company_id = companies.id join mobile_screen_permissions on role_id = roles.id
       where company_name = $1 order by 1, 2`,
      [company],
    );
  const rules = (company: string) =>
    sql(
      `select event_type, debit.account_code as debit, credit.account_code as credit
       from companies join account_mappings rule on rule.company_id = companies.id
       join chart_of_accounts debit on debit.id = debit_account_id join chart_of_accounts credit on credit.id = credit_account_id
       where company_name = $1 order by 1`,
      [company],
    );
  // Which account holds a till's money, and which event raises whose task. The demo company has more of both.
  const links = (company: string) =>
    sql(
      `select accounts.account_type as from, account_code as to, null as whose
       from companies join accounts on accounts.company_id = companies.id join chart_of_accounts account on account.id = coa_id
       where company_name = $1
       union select trigger_event, custom_task_config->>'capability', roles.name
       from companies join task_trigger_rules rule on rule.company_id = companies.id join roles on roles.id = auto_assign_to_role_id
       where company_name = $1`,
      [company],
    );
  const selling = (company: string) =>
    sql(
      `select role_name, max_discount_percent, enabled_tabs
       from companies join qr_scan_permissions scan on scan.company_id = companies.id
       join mobile_navigation_configs using (role_id)
       where company_name = $1 and can_add_to_bucket order by 1`,
      [company],
    );
  const demo =
    (
      await sql<{ company_name: string }>('select company_name from companies where currency = $1', ['AED'])
    )[0]?.company_name ?? '';
  expect(await rows('Oak and Ash Furniture')).toEqual(await rows(demo));
  expect(await selling('Oak and Ash Furniture')).toEqual(await selling(demo));
  expect(await rules('Oak and Ash Furniture')).toEqual(await rules(demo));
  expect(await links('Oak and Ash Furniture')).toHaveLength(4);
  expect(await links(demo)).toEqual(expect.arrayContaining(await links('Oak and Ash Furniture')));
  expect(
    await sql(`select users.email, string_agg(role_name, ' ' order by role_name) as roles from users join user_roles on user_id = users.id
      join companies on companies.id = users.company_id where company_name like 'Oak%' group by 1 order by 1`),
  ).toEqual([
    { email: 'lev@example.com', roles: 'driver' },
    { email: 'nora@example.com', roles: 'admin cashier' },
    { email: 'tom@example.com', roles: 'salesperson' },
  ]);
  // In December people already ask for leave in January.
  expect(
    await sql(`select distinct year from wos_leave_balances join companies on companies.id = company_id
      where company_name like 'Oak%'`),
  ).toHaveLength(2);
});
