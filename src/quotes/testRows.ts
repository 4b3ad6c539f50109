import { demoId } from '@backend/demo/ids';
import { insert } from '@backend/testing/rows';
import type { QuoteLine } from './quoteRecords';

/** The rows that the tests of quotes and orders stand on: one company with two salespeople, three customers and a sofa. */
export const COMPANY = demoId('company:test');
export const OTHER_COMPANY = demoId('company:other');
export const SARA = demoId('user:test-sara');
export const OMAR = demoId('user:test-omar');
export const AISHA = demoId('customer:test-aisha');
export const BORIS = demoId('customer:test-boris');
export const ACME = demoId('supplier:test-acme');
export const SOFA = demoId('product:test-sofa');

export async function insertShowroom() {
  await insert('companies', [
    { id: COMPANY, company_name: 'Oasis', timezone: 'Asia/Dubai' },
    { id: OTHER_COMPANY, company_name: 'Elsewhere' },
  ]);
  const user = (id: string, name: string) => ({
    id,
    name,
    company_id: COMPANY,
    email: `${name}@oasis.example`,
  });
  await insert('users', [user(SARA, 'Sara'), user(OMAR, 'Omar')]);
  await insert('customers', [
    {
      id: AISHA,
      company_id: COMPANY,
      name: 'Aisha Rahman',
      phone: '+971 50 555 0199',
      email: 'aisha@home.example',
    },
    { id: BORIS, company_id: COMPANY, name: 'Boris Novak', phone: '+971 55 555 0100', email: null },
  ]);
  await insert('suppliers', [{ id: ACME, company_id: COMPANY, name: 'Acme Furniture' }]);
  await insert('products', [
    { id: SOFA, company_id: COMPANY, name: 'Sofa "Luna" 3-seat', sku: 'SOF-1', mrp: 1200, supplier_id: ACME },
  ]);
}

/** Three sofas at 1,000, less 10 % a piece, plus 5 % tax: 2,835. */
export const sofaLine: QuoteLine = {
  product_id: SOFA,
  is_custom: false,
  name: 'Sofa "Luna" 3-seat',
  sku: 'SOF-1',
  quantity: 3,
  unit_price: 1000,
  discount_amount: 100,
  discount_percentage: 0,
  tax_percentage: 5,
  tax_amount: 135,
  total: 2835,
  supplier_id: ACME,
};

/** A line that somebody wrote by hand. */
export const tableLine: QuoteLine = {
  name: 'Oak table to measure',
  is_custom: true,
  quantity: 1,
  unit_price: 500,
  cost_price: 300,
  total: 500,
  supplier_id: ACME,
  specifications: 'Rounded corners',
};
