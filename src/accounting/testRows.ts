/*
 * Sets up database rows that accounting tests post into, and reads the results back. openBooks
 * inserts a company, a customer and two asset accounts, then returns their ids with helpers that
 * close over them, so the orders and receipts they build belong to that company. It also sets the
 * client's company context, so the latest call decides which company is in force.
 */
import { insert, sql } from '@backend/testing/rows';
import { setCompanyContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { setTenantTimezone } from '@/app/company/tenantClock';

/** A company with books to post into, for tests. */
export async function openBooks() {
  const companyId = newId();
  const customerId = newId();
  const cash = newId();
  const receivable = newId();
  await insert('companies', [{ id: companyId, company_name: 'Oasis' }]);
  await insert('customers', [{ id: customerId, company_id: companyId, name: 'Noor Haddad' }]);
  await insert('chart_of_accounts', [
    {
      id: cash,
      company_id: companyId,
      account_code: '1010',
      account_name: 'Cash on Hand',
      account_type: 'asset',
    },
    {
      id: receivable,
      company_id: companyId,
      account_code: '1200',
      account_name: 'Receivable',
      account_type: 'asset',
    },
  ]);
  setCompanyContext(companyId);

  return {
    companyId,
    customerId,
    cash,
    receivable,

    async order(total: number): Promise<string> {
      const id = newId();
      const order = {
        id,
        company_id: companyId,
        order_number: `SO-${id.slice(0, 8)}`,
        customer_id: customerId,
      };
      await insert('sales_orders', [{ ...order, original_price: total, grand_total: total }]);
      return id;
    },

    /** A customer's cash for an order, as the record-payment form sends it. */
    receipt: (orderId: string | null, amount: number) => ({
      id: newId(),
      company_id: companyId,
      transaction_type: 'receipt' as const,
      transaction_subtype: 'customer_payment',
      amount,
      deposit_amount: amount,
      coa_id: cash,
      contra_coa_id: receivable,
      customer_id: customerId,
      sales_order_id: orderId,
      status: 'completed' as const,
    }),

    // Rounded to two decimals in SQL, then converted, since a numeric column may arrive as text.
    // An unknown account gives NaN: `one` answers an empty row, and Number(undefined) is NaN.
    balance: async (coaId: string) =>
      Number(
        (await one('select round(current_balance, 2) as value from chart_of_accounts where id = $1', [coaId]))
          .value,
      ),
  };
}

/** Moves a company to where the date is never that of UTC. */
export async function moveOffUtc(companyId: string) {
  // Etc/GMT+12 lies twelve hours behind UTC, despite its sign, and Kiritimati fourteen ahead. At
  // 09:00 UTC the first has 21:00 of the day before; at 12:00 UTC the second has 02:00 of the day
  // after.
  const zone = new Date().getUTCHours() < 12 ? 'Etc/GMT+12' : 'Pacific/Kiritimati';
  await sql('update companies set timezone = $2 where id = $1', [companyId, zone]);
  setTenantTimezone(zone);
}

/**
 * Takes the first row and ignores the others. No rows give an empty object, so a column read from
 * it is undefined instead of an exception.
 */
export async function one(text: string, params: unknown[] = []): Promise<Record<string, unknown>> {
  const [row = {}] = await sql(text, params);
  return row;
}
