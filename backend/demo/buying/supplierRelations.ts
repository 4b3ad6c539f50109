/*
 * Gives the suppliers of both demo companies their contacts, addresses, documents, product links
 * and tags. Small builder functions make the rows for one supplier, and seedSupplierRelations runs
 * them over the supplier list and adds the company and supplier ids. Variety comes from the place
 * in the list and not from chance, so reordering suppliers or products changes the result. The
 * suppliers and their groups must already be in the database, because the final statement reads
 * both to assign the tags.
 */
import { storeObject } from '../../server/objects/objectStorage';
import type { Database } from '../../server/postgres/database';
import type { CompanyName } from '../company/companies';
import { day, moment } from '../days';
import { productsOf } from '../goods/products';
import { demoId } from '../ids';
import { plainPdf } from './plainPdf';
import { suppliersOf } from './suppliers';

type Supplier = ReturnType<typeof suppliersOf>[number];

const BOOKKEEPERS = ['Maya Thomas', 'Omar Haddad', 'Elena Petrova', 'Daniel Costa', 'Priya Nair'];
/** In how many days a supplier's licence runs out: some have, some will soon. */
const LICENCE_DAYS = [240, 12, -9, 310, 95, 27, 180];

/**
 * The finance contact's address is made by replacing "orders" in the supplier's own, so it depends
 * on suppliersOf starting each address with that word. Bookkeepers repeat after five suppliers.
 */
const contactsOf = ({ contact, email, phone }: Supplier, index: number) => [
  { name: contact, role: index ? 'sales_rep' : 'general', email, phone, whatsapp: phone, is_primary: true },
  {
    name: BOOKKEEPERS[index % BOOKKEEPERS.length],
    role: 'finance_head',
    email: email.replace('orders', 'accounts'),
  },
];

/**
 * The supplier at index 5 gets Office 109 for billing and Unit 8, Industrial Area 2 for the
 * warehouse. Each is the default of its own type, and the city also serves as the state.
 */
const addressesOf = ({ city, country }: Supplier, index: number) =>
  [
    { address_type: 'billing', address_line1: `Office ${104 + index}, Trade Centre` },
    { address_type: 'warehouse', address_line1: `Unit ${3 + index}, Industrial Area ${1 + (index % 4)}` },
  ].map((address) => ({ ...address, city, state: city, country, is_default: true }));

/**
 * The sign is turned because day counts backwards: 12 becomes day(-12), a date 12 days ahead, and
 * -9 becomes day(9), a licence that has already run out. The list starts again at the eighth
 * supplier. Documents are at least 41 days old, so that none is newer than its verification 40
 * days ago.
 */
const documentsOf = ({ id, name }: Supplier, index: number, companyId: string) =>
  [
    {
      document_type: 'trade_license',
      name: 'Trade licence',
      file_name: 'trade-licence.pdf',
      expiry_date: day(-(LICENCE_DAYS[index % LICENCE_DAYS.length] ?? 0)),
      is_verified: true,
      verified_at: moment(40, '10:00'),
    },
    {
      document_type: 'price_list',
      name: 'Price list',
      file_name: 'price-list.pdf',
      description: 'Ex works, packing included.',
    },
  ].map((document) => ({
    ...document,
    file_url: `documents/${companyId}/suppliers/${id}/${document.file_name}`,
    file: plainPdf([name, document.name, 'A sample for the demo company.']),
    mime_type: 'application/pdf',
    created_at: moment(41 + index, '09:30'),
  }));

/** Every product is linked to its own supplier at its cost, and every fifth to a dearer one as well. */
function linksOf(company: CompanyName) {
  // Fetched once for all products, because the includes check below compares the objects
  // themselves. A second call would return new objects that never match.
  const suppliers = suppliersOf(company);
  return productsOf(company).flatMap((product, index) => {
    const own = suppliers.filter(({ id }) => id === product.supplier_id);
    const other = suppliers.find((one) => !own.includes(one) && one.supplies.includes(product.category));
    // The own supplier comes first, so place 0 is the preferred one at cost and place 1 pays 8
    // percent more: 1000 becomes 1080. Only products at index 0, 5, 10 and so on get the second
    // link, and only if another supplier covers their category.
    return [...own, ...(other && index % 5 === 0 ? [other] : [])].map((supplier, place) => ({
      company_id: product.company_id,
      supplier_id: supplier.id,
      product_id: product.id,
      cost_price: Math.round(product.cost_price * (place ? 1.08 : 1)),
      currency: company === 'oasis' ? 'AED' : 'INR',
      discount_percentage: index % 4 ? 0 : 2.5,
      moq: product.low_stock_threshold > 2 ? 6 : 1,
      lead_time_days: supplier.leadDays,
      warranty_months: index % 3 ? 12 : 24,
      vendor_sku: index % 2 ? null : `${supplier.brand.slice(0, 2).toUpperCase()}-${4100 + index}`,
      is_preferred: !place,
      created_at: product.created_at,
    }));
  });
}

export async function seedSupplierRelations(db: Database) {
  for (const company of ['oasis', 'meridian'] as const) {
    const company_id = demoId(`company:${company}`);
    // Runs a builder for each supplier of the company and flattens the rows. The ids are spread in
    // last, so they win over keys of the same name from the builder.
    const forEach = <Row>(rowsOf: (supplier: Supplier, index: number, companyId: string) => Row[]) =>
      suppliersOf(company).flatMap((supplier, index) =>
        rowsOf(supplier, index, company_id).map((row) => ({ ...row, company_id, supplier_id: supplier.id })),
      );
    await db.insert('supplier_contacts', forEach(contactsOf));
    await db.insert('supplier_addresses', forEach(addressesOf));
    const documents = forEach(documentsOf);
    // Stores each PDF under the same path that its row will hold. The contents are then left out
    // of the row, and only their length is kept as file_size.
    for (const { file_url, mime_type, file } of documents) await storeObject(db, file_url, mime_type, file);
    await db.insert(
      'supplier_documents',
      documents.map(({ file, ...row }) => ({ ...row, file_size: file.length })),
    );
    await db.insert('supplier_products', linksOf(company));
    await db.query('select seed_supplier_tags_for_company($1)', [company_id]);
    await db.insert('supplier_tags', [
      { company_id, name: 'Quick Delivery', color: '#06B6D4' },
      { company_id, name: 'Handmade', color: '#F97316' },
    ]);
  }
  // Runs after the loop because it matches the tags of both companies by name. A supplier can get
  // several: one in the LOCAL group with a lead time of 5 days is both Local and Quick Delivery. A
  // missing rating makes the comparisons null, so it gives neither Preferred nor Under Review, and
  // a tag without a branch is assigned to nobody.
  await db.exec(`
    insert into supplier_tag_assignments (supplier_id, tag_id)
    select s.id, t.id from suppliers s
    join supplier_groups g on g.id = s.supplier_group_id
    join supplier_tags t on t.company_id = s.company_id and case t.name
      when 'Preferred' then s.rating = 5
      when 'Local' then g.code = 'LOCAL'
      when 'Import' then g.code = 'IMPORT'
      when 'Under Review' then s.rating < 3
      when 'Quick Delivery' then s.lead_time_days <= 14
    end`);
}
