/*
 * Fills the test database with a small showroom, makes Sara the current user of its company and
 * returns the ids for tests to refer to. Rows are inserted one table after another, with a
 * referenced row ahead of those that name it: the role before the users, the users before their
 * workers, the category and supplier before the products.
 */
import { insert } from '@backend/testing/rows';
import { setCompanyContext, setUserContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';

/** A showroom for tests: one company with a salesperson, a colleague, two customers and two products. */
export async function openTestShowroom() {
  // Ids are made anew on each call, so rows of two showrooms don't share them.
  const ids = {
    company: newId(),
    role: newId(),
    sara: newId(),
    omar: newId(),
    saraWorker: newId(),
    omarWorker: newId(),
    ana: newId(),
    ben: newId(),
    sofas: newId(),
    supplier: newId(),
    sofa: newId(),
    lamp: newId(),
  };
  const company_id = ids.company;
  await insert('companies', [{ id: company_id, company_name: 'Test Showroom', timezone: 'Asia/Dubai' }]);
  await insert('roles', [{ id: ids.role, company_id, name: 'salesperson' }]);
  // Ten percent off the sofa's selling price of 1000 is 100; off its MRP of 1250 it is 125.
  await insert('qr_scan_permissions', [{ company_id, role_id: ids.role, max_discount_percent: 10 }]);
  await insert('users', [
    { id: ids.sara, company_id, role_id: ids.role, email: 'sara@test.example', name: 'Sara' },
    { id: ids.omar, company_id, role_id: ids.role, email: 'omar@test.example', name: 'Omar' },
  ]);
  await insert('wos_workers', [
    { id: ids.saraWorker, company_id, user_id: ids.sara, first_name: 'Sara' },
    { id: ids.omarWorker, company_id, user_id: ids.omar, first_name: 'Omar' },
  ]);
  await insert('customers', [
    { id: ids.ana, company_id, name: 'Ana Costa', phone: '+971 50 1' },
    { id: ids.ben, company_id, name: 'Ben Haddad', phone: '+971 50 2' },
  ]);
  await insert('product_categories', [{ id: ids.sofas, company_id, name: 'Sofas' }]);
  await insert('suppliers', [{ id: ids.supplier, company_id, name: 'Cedar Works' }]);
  // The lamp has no MRP, tax rate, category or supplier, so it covers a product with gaps in its
  // data.
  await insert('products', [
    {
      id: ids.sofa,
      company_id,
      name: 'Corner Sofa',
      sku: 'SOF-1',
      selling_price: 1000,
      mrp: 1250,
      cost_price: 600,
      tax_rate: 5,
      category_id: ids.sofas,
      supplier_id: ids.supplier,
    },
    { id: ids.lamp, company_id, name: 'Reading Lamp', sku: 'LMP-1', selling_price: 200, cost_price: 80 },
  ]);
  setCompanyContext(company_id);
  setUserContext(ids.sara);
  return ids;
}
