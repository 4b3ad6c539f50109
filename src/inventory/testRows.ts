import { insert, sql } from '@backend/testing/rows';
import { setCompanyContext, setUserContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';

/** Adds a row and answers its id. */
async function add(table: string, row: object) {
  const id = newId();
  await insert(table, [{ id, ...row }]);
  return id;
}

/** A company with two warehouses and a chair that costs 40, signed in, for tests. */
export async function openStore() {
  const companyId = await add('companies', { company_name: 'Oasis' });
  const own = (table: string, row: object) => add(table, { company_id: companyId, ...row });
  const userId = await own('users', { email: `${newId()}@oasis.example`, name: 'Tariq' });
  setCompanyContext(companyId);
  setUserContext(userId);
  const chair = await own('products', { name: 'Chair', sku: 'CHR', cost_price: 40, selling_price: 100 });
  const main = await own('warehouses', { name: 'Main', is_default: true });
  const shop = await own('warehouses', { name: 'Shop' });
  const rows = <Row = Record<string, unknown>>(table: string, order = 'created_at') =>
    sql<Row>(`select * from ${table} where company_id = $1 order by ${order}`, [companyId]);

  return {
    companyId,
    userId,
    chair,
    main,
    shop,
    own,
    rows,

    /** Puts units of a product into a warehouse, and records their movement. */
    async stock(warehouse_id: string, quantity: number, product_id = chair, quantity_reserved = 0) {
      await own('warehouse_stock', {
        product_id,
        warehouse_id,
        quantity_on_hand: quantity,
        quantity_reserved,
      });
      await own('inventory_movements', { product_id, warehouse_id, quantity, movement_type: 'opening' });
    },

    /** How many chairs each warehouse holds, by its name. Fails unless that is the sum of the movements. */
    async held() {
      const shelves = await sql<{ held: number; moved: number }>(
        `select coalesce((select quantity_on_hand from warehouse_stock where warehouse_id = w.id and product_id = $2), 0) as held,
           (select coalesce(sum(quantity), 0) from inventory_movements where warehouse_id = w.id and product_id = $2) as moved
         from warehouses w where company_id = $1 order by name`,
        [companyId, chair],
      );
      expect(shelves.map(({ held }) => held)).toEqual(shelves.map(({ moved }) => moved));
      return shelves.map(({ held }) => held);
    },

    /** Write-offs go from the inventory account, at 500, to an expense, at 1,000; gains go the other way. */
    async postingRules() {
      const account = (account_code: string, account_type: string, current_balance: number) =>
        own('chart_of_accounts', {
          account_code,
          account_name: account_code,
          account_type,
          normal_balance: 'debit',
          current_balance,
        });
      const [inventory, expense] = [
        await account('1300', 'asset', 500),
        await account('5510', 'expense', 1000),
      ];
      const rule = (event_type: string, debit_account_id: string, credit_account_id: string) =>
        own('account_mappings', {
          event_type,
          debit_account_id,
          credit_account_id,
          priority: 5,
          is_active: false,
        });
      await rule('inventory_writeoff', expense, inventory);
      await rule('inventory_gain', inventory, expense);
      return { inventory, expense };
    },

    /** Of the inventory account and the expense. */
    balances: async () => (await rows('chart_of_accounts', 'account_code')).map((row) => row.current_balance),
  };
}

export type Store = Awaited<ReturnType<typeof openStore>>;
