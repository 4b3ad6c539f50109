/*
 * Makes up each company's products by going round the list of types and drawing the rest:
 * material, finish, supplier, price and dates. The rows are computed on each call and not kept,
 * and the seeding of stock and kits calls productsOf again. Ids depend on the company and the
 * position alone. The draws share one source, so adding, removing or moving one can change the
 * values drawn after it.
 */
import type { Database } from '../../server/postgres/database';
import { suppliersOf } from '../buying/suppliers';
import { type Chance, chance } from '../chance';
import type { CompanyName } from '../company/companies';
import { moment } from '../days';
import { demoId } from '../ids';
import { COLLECTIONS, FINISHES, MATERIALS, PRICE_TIERS, STYLES, TYPES } from './catalogue';
import { lookupId, PRICE_LEVEL, TAX_RATE } from './lookups';
import { pictureOf } from './pictures';

/**
 * With 36 types, oasis gets eight full rounds and 32 more products, and meridian two rounds and
 * 24.
 */
const HOW_MANY = { oasis: 320, meridian: 96 };

const CHARMS = [
  'Clean lines and a generous seat height.',
  'Made to be lived with, easy to care for.',
  'A quiet piece that goes with almost everything.',
  'Hand-finished, so no two are quite the same.',
  'Compact enough for an apartment, solid enough for a villa.',
];

export function productsOf(company: CompanyName) {
  const draw = chance(`products of ${company}`);
  const suppliers = suppliersOf(company);
  return Array.from({ length: HOW_MANY[company] }, (_, index) => {
    const type = TYPES[index % TYPES.length] as (typeof TYPES)[number];
    const round = Math.floor(index / TYPES.length);
    // Types start three names apart and move on by one each round: product 1 is a Marlow, product
    // 2 an Alba, and product 37, the next 2-Seater Sofa, a Sidra.
    const collection = COLLECTIONS[(round + (index % TYPES.length) * 3) % COLLECTIONS.length];
    const material = draw.pick(type.materials);
    const size = type.sizes && draw.pick(type.sizes);
    const finish = draw.pick(finishesFor(material));
    // Each category needs at least one supplier in each company, or there is nothing to draw from.
    const supplier = draw.pick(suppliers.filter(({ supplies }) => supplies.includes(type.category)));
    const inDirhams = priceIn(type.price, draw);
    const price = inDirhams * PRICE_LEVEL[company];
    // Days since the last change. The creation date adds further days to it, so a product is not
    // changed before it exists.
    const changed = draw.whole(0, 300);
    // The fields draw in the order in which they are written, so moving one is not neutral. The
    // mrp is rounded up to tens: a price of 450 times 1.15 is 517.5 and gives 520. The stock
    // threshold looks at the price in AED, so both companies treat a piece alike.
    const product = {
      id: demoId(`${company === 'oasis' ? '' : `${company}:`}product:${index + 1}`),
      company_id: demoId(`company:${company}`),
      name: `${collection} ${type.piece}`,
      sku: `${letters(type.category)}-${letters(type.piece)}-${String(1001 + index)}`,
      barcode: barcode(company === 'oasis' ? 629_104_500_000 + index : 890_123_400_000 + index),
      description: `${type.piece} in ${material.toLowerCase()}, ${finish.toLowerCase()}. ${draw.pick(CHARMS)}`,
      // A few still wait for the photographer.
      image_url: index % 53 === 52 ? null : pictureOf(type.piece, finish),
      category: type.category,
      subcategory: type.name,
      brand: supplier.brand,
      category_id: lookupId(company, 'category', type.name),
      material_id: lookupId(company, 'material', material),
      finish_id: lookupId(company, 'finish', finish),
      style_id: lookupId(company, 'style', draw.pick(STYLES)),
      size_id: size ? lookupId(company, 'size', `${type.name}: ${size}`) : null,
      supplier_id: supplier.id,
      hsn_code: type.hsn,
      tax_rate: TAX_RATE[company],
      cost_price: Math.round((price * draw.whole(46, 62)) / 100),
      selling_price: price,
      mrp: Math.ceil((price * draw.pick([1.1, 1.15, 1.2])) / 10) * 10,
      max_discount_percent: draw.pick([5, 10, 10, 15, 20]),
      is_customizable: type.madeToOrder ?? false,
      low_stock_threshold: inDirhams > 1000 ? 2 : 8,
      status: draw.happens(0.03) ? 'discontinued' : 'active',
      created_by: demoId(company === 'oasis' ? 'user:tariq' : 'user:arjun'),
      created_at: moment(changed + draw.whole(0, 300), '11:00'),
      updated_at: moment(changed, '11:30'),
    };
    // The tiers are in AED, so the local price is converted back: 24000 at meridian is 1200, which
    // is Comfort.
    const tier = tierOf(product.mrp / PRICE_LEVEL[company]);
    return { ...product, price_tier_id: lookupId(company, 'price tier', tier) };
  });
}

export async function seedProducts(db: Database) {
  await db.insert('products', productsOf('oasis'));
  await db.insert('products', productsOf('meridian'));
}

/** The low end is the more crowded one. */
function priceIn([low, high]: [number, number], draw: Chance) {
  // Multiplying two draws pulls the result down. For a range of 380 to 1650, draws of 50 and 60
  // add 30 percent of 1270 and give 761, which is rounded to 750.
  const price = low + ((high - low) * draw.whole(0, 100) * draw.whole(20, 100)) / 10_000;
  const step = price < 500 ? 5 : 50;
  // Rounding can go just past the upper end: 690 becomes 700.
  return Math.round(price / step) * step;
}

function tierOf(price: number) {
  // Relies on the tiers standing in rising order and takes the last one that has begun; the upper
  // ends are not read.
  return PRICE_TIERS.filter(([, from]) => price >= from).at(-1)?.[0] ?? '';
}

/**
 * Keyed by the material's group. Groups not named here, such as Fabric, Leather or Glass, fall
 * back to Upholstery.
 */
const FINISH_GROUPS: Record<string, string[]> = {
  Wood: ['Wood', 'Lacquer'],
  Metal: ['Metal'],
  Stone: ['Stone'],
};

function finishesFor(material: string) {
  const group = MATERIALS.find(([name]) => name === material)?.[1] ?? '';
  const groups = FINISH_GROUPS[group] ?? ['Upholstery'];
  return FINISHES.flatMap(([name, ofGroup]) => (groups.includes(ofGroup) ? [name] : []));
}

/**
 * Drops vowels except at the very start, and whatever is not a letter: "Dining Table" gives DNN,
 * and "2-Seater Sofa" gives STR.
 */
const letters = (name: string) =>
  name
    .toUpperCase()
    .replace(/[^A-Z]|(?<=.)[AEIOU]/g, '')
    .slice(0, 3);

/** Twelve digits with their check digit, as scanners expect. */
function barcode(digits: number) {
  // The weights 1 and 3 alternate from the left, which is right for exactly twelve digits. For
  // 629104500000 the sum is 41, so the check digit is 9; the outer remainder turns a 10 into 0.
  const sum = [...String(digits)].reduce(
    (total, digit, index) => total + Number(digit) * (index % 2 ? 3 : 1),
    0,
  );
  return `${digits}${(10 - (sum % 10)) % 10}`;
}
