/*
 * Works through the supplier screens as a purchaser does, and checks the outcome both on the page
 * and in the database. Rows are also written straight into the database to play a colleague or
 * older data with empty columns. Several tests let a write reach the backend but lose its answer,
 * then press the same button again: the repeat must end in the same state as a single press. The
 * order test uses another company, to show that the tax rate isn't fixed.
 */
import { demoId } from '@backend/demo/ids';
import { insert, sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { closeApps, openApp } from './support/app';
import { chooseFile } from './support/files';
import { cutNetwork } from './support/network';
import { openRoute } from './support/routes';
import { button, enter, press, sees, told } from './support/taps';

afterAll(closeApps);

const company_id = demoId('company:oasis');

const openTab = (page: Page, name: string) => page.getByRole('tab', { name }).click();

test('a purchaser creates a supplier with a contact, an address, a product, a document and a tag', async () => {
  const product_id = demoId('product:1');
  // The name and SKU are read from the database, so the search below fits whatever the demo data
  // holds.
  const [product] = await sql<{ name: string; sku: string }>('select name, sku from products where id = $1', [
    product_id,
  ]);
  const farah = await openApp('farah');
  await openRoute(farah, 'Suppliers');
  await press(farah, 'Add supplier');
  await enter(farah, 'Supplier Name', 'Acacia Works');
  await enter(farah, 'Street Address', 'Unit 4, Dubai Marina');
  // Only the street was typed, so the city must be filled in from it. The script reads the field's
  // value because that isn't part of the page's text.
  await farah.waitForFunction(`document.querySelector('[aria-label="City"]').value === 'Dubai'`);
  await press(farah, 'Create Supplier');
  await told(farah, 'Supplier created successfully');
  // The `s` flag lets `.*` run across line breaks, since the name and the code can stand on
  // different lines.
  await press(farah, /Acacia Works.*VND-ACACIA-\d{3}/s);
  await press(farah, 'Edit supplier');

  await openTab(farah, 'Contacts');
  await press(farah, 'Add Contact');
  await enter(farah, 'Name', 'Rania Saleh');
  await farah.getByRole('checkbox').click();
  await press(farah, 'Save');
  await sees(farah, /^Primary$/);

  await openTab(farah, 'Addresses');
  await press(farah, 'Add Address');
  await press(farah, 'Address Type: Billing');
  await press(farah, 'Warehouse');
  await enter(farah, 'Address Line 1', 'Shed 9');
  await enter(farah, 'City', 'Ajman');
  await enter(farah, 'State', 'Ajman');
  await farah.getByRole('checkbox', { name: 'Set as default warehouse address' }).click();
  await press(farah, 'Save');
  await sees(farah, 'Shed 9, Ajman, Ajman, UAE');
  await sees(farah, /^Default$/);

  await openTab(farah, 'Products');
  await press(farah, 'Link Product');
  await press(farah, /^Product:/);
  await enter(farah, 'Search products', product?.sku ?? '');
  await press(farah, new RegExp(product?.sku ?? ''));
  // Typed with a thousands comma, which must not cut the number short: the list has to show AED
  // 1,250.50, not AED 1.00.
  await enter(farah, 'Cost Price (AED)', '1,250.50');
  await farah.getByRole('checkbox').click();
  await press(farah, 'Save');
  await sees(farah, 'AED 1,250.50');
  // The form is opened before the colleague's change, so it still holds this supplier as the
  // preferred one when it is saved.
  await press(farah, `Edit ${product?.name}`);
  // A colleague prefers another supplier meanwhile.
  const other = { company_id, product_id, supplier_id: demoId('supplier:13'), is_preferred: true };
  await sql('update supplier_products set is_preferred = false where product_id = $1', [product_id]);
  await insert('supplier_products', [other]);
  await enter(farah, 'MOQ', '5');
  const isCommit = (request: string) => request === 'POST rpc/commit_writes';
  // The write is carried out and only its answer is lost. The second Save below therefore repeats
  // something already done.
  const unheard = await cutNetwork(farah, 'before its answer arrives', isCommit);
  await press(farah, 'Save');
  await told(farah, 'No Answer');
  unheard.restore();
  await press(farah, 'Save');
  // This button is offered for a supplier that isn't preferred. It shows that saving the MOQ from
  // the older form didn't take the mark back from the colleague's choice.
  await button(farah, 'Set as Preferred Supplier').waitFor();

  await openTab(farah, 'Docs');
  // Kept in a variable because the stored file is compared with it at the end.
  const buffer = Buffer.from('%PDF-1.4 the licence of Acacia Works');
  await chooseFile(button(farah, 'Upload Document'), {
    name: 'licence 2030.pdf',
    mimeType: 'application/pdf',
    buffer,
  });
  await enter(farah, 'Expiry Date (optional)', '2099-03-07');
  await press(farah, 'Upload');
  await sees(farah, 'Expires 7 Mar 2099');

  await openTab(farah, 'Tags');
  await press(farah, 'Create Tag');
  await enter(farah, 'Tag Name', 'Solid Wood');
  // The same loss while a tag is made: the first press has already created it, and the second must
  // not create another.
  const network = await cutNetwork(farah, 'before its answer arrives', isCommit);
  await press(farah, 'Create & Assign');
  await told(farah, 'No Answer');
  await network.restore();
  await press(farah, 'Create & Assign');
  await farah.getByText('Create New Tag').waitFor({ state: 'detached' });

  // One row answers for the whole journey, and a document stored twice would give two. `preferred`
  // lists every preferred supplier of the product, so it must hold the colleague's alone. The left
  // join keeps tags without an assignment: a spare "Solid Wood" from the repeated press would turn
  // `[true]` into `[true, null]`.
  expect(
    await sql(
      `select s.latitude is not null as located, f.type, convert_from(f.content, 'utf8') as content,
         (select array_agg(supplier_id) from supplier_products where product_id = $1 and is_preferred) as preferred,
         (select moq from supplier_products where product_id = $1 and supplier_id = s.id) as least,
         (select array_agg(a.supplier_id = s.id) from supplier_tags t left join supplier_tag_assignments a on a.tag_id = t.id
          where t.name = 'Solid Wood') as tagged
       from suppliers s join supplier_documents d on d.supplier_id = s.id join objects.files f on d.file_url like '%/' || f.key
       where s.name = 'Acacia Works'`,
      [product_id],
    ),
  ).toEqual([
    {
      located: true,
      type: 'application/pdf',
      content: buffer.toString(),
      preferred: [other.supplier_id],
      least: 5,
      tagged: [true],
    },
  ]);

  await openRoute(farah, 'CreatePO');
  await sees(farah, 'Tax (5%)');
  await press(farah, /^Select Supplier/);
  await press(farah, /^Acacia Works \(VND-ACACIA-\d{3}\)/);
});

test("an order bears the company's own tax", async () => {
  const arjun = await openApp('arjun@meridian.example');
  await openRoute(arjun, 'ManufacturingQueue');
  // Held for 700 ms, this is a long press, which selects the line instead of opening it. The 1 in
  // "Create PO (1)" is the number selected.
  await button(arjun, /^Wall unit/).click({ delay: 700 });
  await press(arjun, 'Create PO (1)');
  await sees(arjun, 'Tax (18%)');
  await press(arjun, 'Create Purchase Order', 'OK');
  // Dividing the tax by the subtotal makes the check independent of the prices: 18 on 100 and 180
  // on 1,000 both give 0.18.
  const [order] = await sql(
    'select tax_amount / subtotal as rate from purchase_orders order by created_at desc limit 1',
  );
  expect(order).toEqual({ rate: 0.18 });
});

test('rows made elsewhere are shown, a failed read is not an empty tab, and an unknown supplier is no form', async () => {
  const supplier_id = demoId('supplier:17');
  // Columns such as the colour, the MOQ and the lead time are left null here, so the screens must
  // cope with values that are absent.
  await insert('supplier_tags', [{ company_id, name: 'Colourless', color: null }]);
  await insert('supplier_products', [
    { company_id, supplier_id, product_id: demoId('product:2'), moq: null, lead_time_days: null },
    { company_id, supplier_id, product_id: demoId('product:3'), cost_price: 80, currency: 'USD' },
  ]);
  const farah = await openApp('farah');
  await openRoute(farah, 'SupplierDetail', { mode: 'view', supplierId: supplier_id });
  await openTab(farah, 'Tags');
  await sees(farah, 'Colourless');
  // The tag has been seen as text, so the tab is loaded and a count of 0 means something: in view
  // mode the tag can't be pressed and none can be created.
  expect(await button(farah, /Colourless|Create Tag/).count()).toBe(0);

  // Cut before the tab is opened, so its first read fails. After the network is restored the rows
  // must come without another press.
  const network = await cutNetwork(farah);
  await openTab(farah, 'Products');
  await sees(farah, 'No connection');
  await network.restore();
  await sees(farah, 'USD 80.00');
  // A dash stands for an empty column. `exact` leaves out dashes inside longer texts.
  expect(await farah.getByText('—', { exact: true }).count()).toBe(3);
  expect(await farah.getByRole('button', { name: /Link Product|Unlink|Set as/ }).count()).toBe(0);

  // No supplier has this id. Even in edit mode the answer must be a message, not an empty form
  // that could be saved.
  await openRoute(farah, 'SupplierDetail', { mode: 'edit', supplierId: demoId('supplier:none') });
  await told(farah, 'Failed to load supplier details');
});

test('who presses "Set as Primary" again after a lost answer chooses the same contact', async () => {
  const supplier = (await sql("select id from suppliers where name = 'Sunrise Home Imports'"))[0];
  const farah = await openApp('farah');
  await openRoute(farah, 'SupplierDetail', { mode: 'edit', supplierId: String(supplier?.id) });
  await openTab(farah, 'Contacts');
  // The first press is stored although the page doesn't hear of it. If the button switched the
  // mark on and off, the second press would clear it and the query below would find no row.
  const gap = await cutNetwork(
    farah,
    'before its answer arrives',
    (request) => request === 'POST rpc/commit_writes',
  );
  await press(farah, 'Set as Primary');
  await told(farah, 'No Answer');
  gap.restore();
  // The wait starts before the press, so a quick answer can't slip past it. The database is read
  // only after that answer.
  const settled = farah.waitForResponse(/commit_writes/);
  await press(farah, 'Set as Primary');
  await settled;
  expect(
    await sql('select name from supplier_contacts where supplier_id = $1 and is_primary', [supplier?.id]),
  ).toEqual([{ name: 'Omar Haddad' }]);
});

test('the role and the country that a form shows for empty columns are saved with it', async () => {
  const [supplier] = await sql("select id from suppliers where name = 'Sunrise Home Imports'");
  // Empties the role behind the form's back and returns the contact, whose name is needed to find
  // its Edit button.
  const [contact] = await sql(
    'update supplier_contacts set role = null where supplier_id = $1 returning id, name',
    [supplier?.id],
  );
  const [address] = await sql(
    `insert into supplier_addresses (company_id, supplier_id, address_type, address_line1, city, state, country)
     select company_id, id, 'office', 'Gate 4', 'Sharjah', 'Sharjah', null from suppliers where id = $1 returning id`,
    [supplier?.id],
  );
  const farah = await openApp('farah');
  await openRoute(farah, 'SupplierDetail', { mode: 'edit', supplierId: String(supplier?.id) });
  for (const [tab, name] of [
    ['Contacts', contact?.name],
    ['Addresses', 'Gate 4'],
  ]) {
    await openTab(farah, String(tab));
    // Saves without touching a field, so whatever changes in the row comes from what the form
    // showed by itself.
    await press(farah, `Edit ${name}`, 'Save');
    // The Save button goes away when the form closes. Only then is it time for the next tab or the
    // query.
    await button(farah, 'Save').waitFor({ state: 'detached' });
  }
  expect([
    await sql('select role from supplier_contacts where id = $1', [contact?.id]),
    await sql('select country from supplier_addresses where id = $1', [address?.id]),
  ]).toEqual([[{ role: 'general' }], [{ country: 'UAE' }]]);
});
