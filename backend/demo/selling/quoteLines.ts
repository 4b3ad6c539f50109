/*
 * Makes the lines of quotes and orders, partly from the catalogue and partly made to order. Both
 * kinds end in one pricing step that uses the application's own line arithmetic, so the amounts
 * follow the same rules as there. Made-to-order lines also leave a product row in a list that
 * grows with each call, and the caller has to insert that list once all lines are drawn.
 */
import type { QuoteLine } from '@/quotes/quoteRecords';
import { lineDiscount, recalcItem } from '@/quotes/rules/lineArithmetic';
import { suppliersOf } from '../buying/suppliers';
import type { Chance } from '../chance';
import type { CompanyName } from '../company/companies';
import { PRICE_LEVEL, TAX_RATE } from '../goods/lookups';
import { productsOf } from '../goods/products';
import { demoId } from '../ids';

/** What customers have made for them: name, price in AED, days. */
const MADE_TO_ORDER: [name: string, price: number, days: number, color: string, dimensions: string][] = [
  ['Wall unit to measure, walnut', 8400, 35, 'Walnut', '320 × 42 × 240 cm'],
  ['Corner sofa in the customer’s fabric', 9200, 28, 'Sand', '290 × 210 × 82 cm'],
  ['Dining table for twelve, oak', 7600, 30, 'Natural oak', '340 × 110 × 76 cm'],
  ['Upholstered headboard, king size', 2350, 21, 'Dusty green', '200 × 12 × 130 cm'],
  ['Majlis seating, per running metre', 1450, 25, 'Ivory', '100 × 85 × 45 cm'],
  ['Wardrobe with sliding doors', 6800, 40, 'Matt white', '260 × 62 × 250 cm'],
  ['Reception desk, marble top', 11800, 45, 'Calacatta', '240 × 80 × 110 cm'],
  ['Curtains with blackout lining, per window', 980, 14, 'Linen grey', '300 × 280 cm'],
];

/** In percent, more than any product allows: an approver has to agree. */
export const SPECIAL_DISCOUNT = 22;

/**
 * Goes into custom_products as it stands, so the field names are column names.
 */
interface CustomProduct {
  id: string;
  company_id: string;
  name: string;
  supplier_id: string | undefined;
  cost_price: number;
  selling_price: number;
  estimated_delivery_days: number;
  specifications: object;
  created_by: string;
  created_at: string;
}

/** Draws lines as the showroom's checkout writes them, and keeps the made-to-order items that they name. */
export function lineMaker(company: CompanyName, draw: Chance) {
  const products = productsOf(company).filter(({ status }) => status === 'active');
  const suppliers = suppliersOf(company);
  // Its length also numbers the items, so rows may only be added, never removed.
  const customProducts: CustomProduct[] = [];

  // The percentages are set first because the discount amount is worked out from the line that
  // carries them; recalcItem then gets both.
  const priced = (line: QuoteLine, percentOff: number) => {
    const discounted = { ...line, discount_percentage: percentOff, tax_percentage: TAX_RATE[company] };
    return recalcItem({ ...discounted, discount_amount: lineDiscount(discounted) });
  };

  const fromCatalogue = (percentOff: number): QuoteLine => {
    const product = draw.pick(products);
    // A product may have a supplier that is not in the list; the name is then null while the id
    // stays.
    const supplier = suppliers.find(({ id }) => id === product.supplier_id);
    // Looks for the word anywhere in the name, capital included. Such pieces are sold in even
    // numbers from 2 to 8, others mostly singly.
    const many = ['Chair', 'Stool', 'Cushion', 'Lamp'].some((piece) => product.name.includes(piece));
    // An ordinary discount stops at the product's maximum: 10 asked where 8 is allowed gives 8.
    // The special one passes uncapped, as it is meant to need approval.
    return priced(
      {
        product_id: product.id,
        custom_product_id: null,
        is_custom: false,
        name: product.name,
        sku: product.sku,
        quantity: many ? draw.pick([2, 4, 6, 8]) : draw.pick([1, 1, 1, 2]),
        unit_price: product.selling_price,
        cost_price: product.cost_price,
        supplier_id: product.supplier_id,
        supplier_name: supplier?.name ?? null,
      },
      percentOff === SPECIAL_DISCOUNT ? percentOff : Math.min(percentOff, product.max_discount_percent),
    );
  };

  // Adds the product and returns the line that names it, so the two share id, prices and supplier.
  // The discount is not capped here.
  const madeToOrder = (percentOff: number, created_by: string, created_at: string): QuoteLine => {
    const [name, dirhams, days, color, dimensions] = draw.pick(MADE_TO_ORDER);
    // The list is in dirhams; the company's price level converts it.
    const unit_price = dirhams * PRICE_LEVEL[company];
    // Cost is 60 percent of the price: 8400 gives 5040.
    const cost_price = Math.round(unit_price * 0.6);
    const supplier = draw.pick(suppliers.slice(0, 3));
    // Counted before the push, hence the 1 added. The code of the line is built after the push and
    // uses the plain length, so item 1 becomes CSTM-0001.
    const id = demoId(`${company}:made to order:${customProducts.length + 1}`);
    customProducts.push({
      id,
      company_id: demoId(`company:${company}`),
      name,
      supplier_id: supplier.id,
      cost_price,
      selling_price: unit_price,
      estimated_delivery_days: days,
      specifications: { color, dimensions },
      created_by,
      created_at,
    });
    // A name with "per " in it is priced by metre or window and therefore gets a quantity above
    // one.
    return priced(
      {
        product_id: null,
        custom_product_id: id,
        is_custom: true,
        name,
        sku: `CSTM-${String(customProducts.length).padStart(4, '0')}`,
        quantity: name.includes('per ') ? draw.whole(2, 6) : 1,
        unit_price,
        cost_price,
        supplier_id: supplier.id,
        supplier_name: supplier.name,
        color,
        dimensions,
        estimated_delivery_days: days,
      },
      percentOff,
    );
  };

  // The list is the live one, still empty at this point; read it after the last call of lines.
  // That method does not use "this" and can be passed on by itself.
  return {
    customProducts,
    lines(createdBy: string, percentOff: number, createdAt: string): QuoteLine[] {
      const lines = Array.from({ length: draw.pick([1, 2, 2, 3, 3, 4, 6]) }, () => fromCatalogue(percentOff));
      // Keeps the first line of each name: sofa, lamp, sofa becomes sofa, lamp. As at least one
      // line was drawn, at least one remains.
      const once = lines.filter((line, index) => lines.findIndex(({ name }) => name === line.name) === index);
      // The made-to-order item is made only if the draw succeeds, so no product row is left
      // without its line.
      return draw.happens(0.2) ? [...once, madeToOrder(percentOff, createdBy, createdAt)] : once;
    },
  };
}
