/*
 * Writes the tables that products refer to: tax codes once, then categories, materials, finishes,
 * styles, sizes and price tiers for each company. Ids are computed from company, kind and name, so
 * other code can refer to a row without reading it back. That makes the names part of the key: to
 * rename an entry is to give it another id.
 */
import type { Database } from '../../server/postgres/database';
import type { CompanyName } from '../company/companies';
import { demoId } from '../ids';
import { CATEGORIES, FINISHES, MATERIALS, PRICE_TIERS, STYLES, TYPES } from './catalogue';
import { TAX_CODES } from './taxCodes';

/** What an AED buys, for companies that sell in another currency. */
export const PRICE_LEVEL = { oasis: 1, meridian: 20 };
/**
 * In percent. The tax configurations at the end of seedLookups repeat these two figures, so change
 * both together.
 */
export const TAX_RATE = { oasis: 5, meridian: 18 };

/**
 * The kind keeps apart entries of different tables that share a name, and the company gives each
 * company rows of its own.
 */
export const lookupId = (company: CompanyName, kind: string, name: string) =>
  demoId(`${kind}:${company}:${name}`);

/** Tax codes, and everything that a product is described by. */
export async function seedLookups(db: Database) {
  await db.insert('hsn_codes', TAX_CODES);
  for (const company of ['oasis', 'meridian'] as const) {
    const company_id = demoId(`company:${company}`);
    const row = (kind: string, name: string) => ({ id: lookupId(company, kind, name), company_id, name });
    // The group argument is the name of the column that takes the group, since materials and
    // finishes differ in that alone.
    const factors = (kind: string, group: string, rows: [string, string, number][]) =>
      rows.map(([name, ofGroup, factor], index) => ({
        ...row(kind, name),
        [group]: ofGroup,
        cost_modifier: factor,
        sort_order: index + 1,
      }));
    await db.insert(
      'product_categories',
      CATEGORIES.map((category, index) => ({
        ...row('category', category.name),
        slug: slug(category.name),
        icon: category.icon,
        default_hsn_code: category.hsn,
        default_gst_rate: TAX_RATE[company],
        allowed_material_groups: category.materialGroups,
        allowed_finish_groups: category.finishGroups,
        sort_order: index + 1,
      })),
    );
    // Goes in after the categories, because parent_id points at their rows. The order runs on
    // through the whole list: Lounge Chairs get 5, not 1.
    await db.insert(
      'product_categories',
      TYPES.map((type, index) => ({
        ...row('category', type.name),
        slug: slug(type.name),
        parent_id: lookupId(company, 'category', type.category),
        icon: CATEGORIES.find(({ name }) => name === type.category)?.icon,
        default_hsn_code: type.hsn,
        default_gst_rate: TAX_RATE[company],
        sort_order: index + 1,
      })),
    );
    await db.insert('product_materials', factors('material', 'material_group', MATERIALS));
    await db.insert('product_finishes', factors('finish', 'finish_group', FINISHES));
    await db.insert(
      'product_styles',
      STYLES.map((name) => row('style', name)),
    );
    // The id is made from type and size together, as in "Beds: King", because Mattresses have a
    // King too. The shown name is then cut back to the size.
    await db.insert(
      'product_sizes',
      TYPES.flatMap((type) =>
        (type.sizes ?? []).map((size) => ({
          ...row('size', `${type.name}: ${size}`),
          name: size,
          category_id: lookupId(company, 'category', type.name),
        })),
      ),
    );
    // The open end stays null instead of becoming 0. For meridian, Comfort runs from 20000 to
    // 99980.
    await db.insert(
      'product_price_tiers',
      PRICE_TIERS.map(([name, from, to]) => ({
        ...row('price tier', name),
        min_price: from * PRICE_LEVEL[company],
        max_price: to && to * PRICE_LEVEL[company],
      })),
    );
  }
  await db.insert('tax_configurations', [
    { company_id: demoId('company:oasis'), tax_name: 'VAT', tax_rate: 5, is_gst: false, is_tds: false },
    { company_id: demoId('company:meridian'), tax_name: 'GST', tax_rate: 18, is_gst: true, is_tds: false },
    { company_id: demoId('company:meridian'), tax_name: 'TDS', tax_rate: 0.1, is_gst: false, is_tds: true },
  ]);
}

/**
 * A run of other characters becomes one dash: "Living Room" gives "living-room".
 */
const slug = (name: string) => name.toLowerCase().replace(/[^a-z0-9]+/g, '-');
