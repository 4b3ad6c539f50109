import { defaultChart } from '@/accounting/chart/defaultChart';
import type { Database } from '../../server/postgres/database';
import { demoId } from '../ids';
import { keepBooks } from './books';
import { seedExpenses } from './expenses';

interface Books {
  company: 'oasis' | 'meridian';
  /** What the ids of its rows begin with. */
  ids: string;
  /** Its money for one dirham. */
  scale: number;
  bank: string;
}

const BOOKS: Books[] = [
  { company: 'oasis', ids: '', scale: 1, bank: 'Creek Commercial Bank' },
  { company: 'meridian', ids: 'meridian:', scale: 6, bank: 'Garden City Bank' },
];

/** The legal entities of the group; the first is the default. */
const ENTITIES = [
  {
    code: 'MHF',
    name: 'Meridian Home Furniture',
    legal_name: 'Meridian Home Furniture Private Limited',
    gstin: '29ABCDE1234F1Z5',
  },
  { code: 'MWK', name: 'Meridian Woodworks', legal_name: 'Meridian Woodworks LLP', gstin: '29FGHIJ5678K1Z3' },
  {
    code: 'MCI',
    name: 'Meridian Contract Interiors',
    legal_name: 'Meridian Contract Interiors LLP',
    gstin: '29LMNOP9012Q1Z1',
  },
];

/** Chart, cash and bank accounts, and a year of invoices, receipts, payments and journals that agree to the cent. */
export async function seedAccounting(db: Database) {
  await seedEntities(db);
  for (const books of BOOKS) {
    const companyId = demoId(`company:${books.company}`);
    await seedChart(db, companyId, books.ids);
    await seedAccounts(db, companyId, books);
    await seedExpenses(db, companyId, books.scale);
    await keepBooks(db, companyId);
  }
}

async function seedChart(db: Database, company_id: string, ids: string) {
  const idOf = (code: string) => demoId(`${ids}coa:${code}`);
  await db.insert(
    'chart_of_accounts',
    defaultChart().map(({ parentCode, description = null, ...account }) => ({
      ...account,
      description,
      id: idOf(account.account_code),
      company_id,
      parent_account_id: parentCode && idOf(parentCode),
      is_system_account: true,
    })),
  );
}

/** Cash and bank accounts with their chart accounts; the first of each kind is its default. */
async function seedAccounts(db: Database, company_id: string, { ids, bank }: Books) {
  const accounts = [
    ['till', 'Showroom till', 'cash', '1010', null, null],
    ['bank', `${bank} – current`, 'bank', '1110', bank, '0400 1177 2201'],
    ['petty', 'Petty cash', 'cash', '1020', null, null],
    ['savings', `${bank} – savings`, 'bank', '1120', bank, '0400 1177 2202'],
    ['card', 'Company credit card', 'credit_card', '2400', bank, '•••• 4417'],
  ] as const;
  await db.insert(
    'accounts',
    accounts.map(([name, account_name, account_type, code, bank_name, account_number]) => ({
      id: demoId(`${ids}account:${name}`),
      company_id,
      account_name,
      account_type,
      bank_name,
      account_number,
      coa_id: demoId(`${ids}coa:${code}`),
      is_default: name === 'till' || name === 'bank',
    })),
  );
}

/** Each supplier's goods are sold by one of the entities, what is in stock from nobody by the default one. */
async function seedEntities(db: Database) {
  const company_id = demoId('company:meridian');
  const idOf = (code: string) => demoId(`meridian:entity:${code}`);
  const [first] = ENTITIES;
  await db.insert(
    'operating_companies',
    ENTITIES.map((entity) => ({
      ...entity,
      id: idOf(entity.code),
      company_id,
      invoice_prefix: entity.code,
      address_line1: '27 Residency Road',
      city: 'Bengaluru',
      state: 'Karnataka',
      state_code: '29',
      postal_code: '560025',
      is_default: entity === first,
    })),
  );
  await db.query(
    `update operating_companies set current_fy_start = internal.fiscal_year_start(), annual_turnover_limit = case code when 'MWK' then 2000000 else 20000000 end
    where company_id = $1`,
    [company_id],
  );
  await db.query('update companies set default_operating_company_id = $2 where id = $1', [
    company_id,
    idOf('MHF'),
  ]);
  await db.query(
    `update suppliers set operating_company_id = ($2::uuid[])[abs(hashtext(name)) % 3 + 1] where company_id = $1`,
    [company_id, ENTITIES.map(({ code }) => idOf(code))],
  );
  await db.query(
    `update sales_order_items line set operating_company_id = coalesce(
      (select operating_company_id from suppliers where id = line.supplier_id), $2::uuid) where company_id = $1`,
    [company_id, idOf('MHF')],
  );
}
