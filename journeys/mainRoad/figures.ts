import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { openTab, openTool, press, sees } from '../support/taps';
import { typeInto } from '../support/typing';
import { CHAIR } from './sale';

type Figures = Record<string, number>;

const numberIn = (text: string) => Number(text.match(/\d[\d,]*(\.\d+)?/)?.[0].replaceAll(',', ''));

/** The first amount on the card that has this label. */
async function amountBy(page: Page, label: string) {
  const card = page
    .getByText(label, { exact: true })
    .last()
    .locator('xpath=ancestor::*[contains(., "AED")][1]');
  return numberIn((await card.innerText()).split('AED')[1] ?? '');
}

export async function financeHub(accountant: Page): Promise<Figures> {
  await openTool(accountant, 'Finance');
  const figures: Figures = {};
  for (const label of ['Cash In', 'Cash Out', 'Receivables', 'Payables'])
    figures[label] = await amountBy(accountant, label);
  return figures;
}

/** Each account's balance in the ledger, debits less credits, by the account's code. */
export async function ledger(): Promise<Figures> {
  const accounts = await sql<{ account_code: string; balance: number }>(
    `select account_code, sum(case direction when 'debit' then amount else -amount end) as balance
     from shadow_ledger_entries where company_id = $1 group by 1`,
    [demoId('company:oasis')],
  );
  return Object.fromEntries(accounts.map(({ account_code, balance }) => [account_code, balance]));
}

/** What is owed to suppliers, by the account's balance (below zero) and by its lines. A payment that is still pending has no lines yet. */
export async function payablesBooked() {
  const [owed] = await sql(
    `select -current_balance as chart,
       (select sum(case direction when 'credit' then amount else -amount end) from shadow_ledger_entries where account_id = account.id)
       - (select coalesce(sum(amount), 0) from transactions where contra_coa_id = account.id and status = 'pending') as ledger
     from chart_of_accounts account where id = $1`,
    [demoId('coa:2110')],
  );
  return owed;
}

export async function stock(page: Page): Promise<Figures> {
  await openTool(page, 'Inventory');
  await press(page, 'Search products');
  await typeInto(page.getByPlaceholder('Search products, vendors...'), CHAIR);
  await press(page, new RegExp(`^${CHAIR}`));
  await sees(page, 'Stock by Warehouse');
  const shelves = await page.getByText('On Hand', { exact: true }).locator('..').allInnerTexts();
  return { chairs: shelves.reduce((sum, shelf) => sum + numberIn(shelf), 0) };
}

export async function crm(manager: Page): Promise<Figures> {
  await openTab(manager, 'CRM');
  const figures: Figures = {};
  for (const label of ['Total Customers', 'Total Orders'])
    figures[label] = numberIn(
      (await manager.getByLabel(`${label}: `).first().getAttribute('aria-label')) ?? '',
    );
  // The tile rounds; the proof behind the story has the cents. With less motion the story doesn't go on to the next figure by itself.
  await manager.emulateMedia({ reducedMotion: 'reduce' });
  await press(manager, /^Revenue/, /^Verify this number/);
  await sees(manager, /^Added up from/);
  figures.Revenue = numberIn(await manager.getByRole('dialog').getByText(/ AED$/).first().innerText());
  await press(manager, 'Close');
  return figures;
}

/** Reads the figures now, and answers a check of which have moved since, and how far. */
export async function watch(read: () => Promise<Figures>) {
  const before = await read();
  const moved = async () =>
    Object.fromEntries(
      Object.entries(await read())
        .map(([name, now]) => [name, Math.round((now - (before[name] ?? 0)) * 100) / 100])
        .filter(([, by]) => by !== 0),
    );
  return async (expected: Figures) => {
    // A screen shows its last figures while it reads them again.
    const patience = Date.now() + 60_000;
    let seen = await moved();
    while (
      Object.keys({ ...seen, ...expected }).some((name) => seen[name] !== expected[name]) &&
      Date.now() < patience
    )
      seen = await moved();
    expect(seen).toEqual(expected);
  };
}
