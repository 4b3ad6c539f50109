/*
 * Builds sets out of products that oasis already sells and stores each as a product row plus one
 * row per piece. The pieces come from productsOf, not from the database, so the rows fit only if
 * it returns the products that were seeded. The set's prices are the sums over its pieces, and the
 * piece rows then point back at the set's id.
 */
import type { Database } from '../../server/postgres/database';
import { moment } from '../days';
import { demoId } from '../ids';
import { productsOf } from './products';

/** Sets that are sold as one: the pieces by their names, how many of each, and whether the set can go without. */
const KITS: [name: string, sku: string, pieces: [piece: string, quantity: number, isOptional?: true][]][] = [
  [
    'Family Dining Set',
    'KIT-DNN-01',
    [
      ['Dining Table', 1],
      ['Dining Chair', 6],
      ['Rug', 1, true],
    ],
  ],
  [
    'Living Room Starter Set',
    'KIT-LVN-01',
    [
      ['Sofa', 1],
      ['Coffee Table', 1],
      ['Lamp', 2, true],
    ],
  ],
];

/** A set is put together when it is sold, so it has no stock of its own. */
export async function seedKits(db: Database) {
  const company_id = demoId('company:oasis');
  const products = productsOf('oasis');
  for (const [index, [name, sku, pieces]] of KITS.entries()) {
    const id = demoId(`kit:${index + 1}`);
    const lines = pieces.map(([piece, quantity, isOptional = false]) => {
      // Takes the first product whose name ends this way, so a short word is enough: Sofa finds a
      // 2-Seater Sofa and Rug a Wool Rug, as those types come first.
      const product = products.find((candidate) => candidate.name.endsWith(piece));
      if (!product) throw new Error(`The catalogue has no ${piece}.`);
      return { product, quantity, isOptional };
    });
    // Optional pieces count as well, so the set's price is that of the full set.
    const sum = (price: 'cost_price' | 'selling_price' | 'mrp') =>
      lines.reduce((total, { product, quantity }) => total + product[price] * quantity, 0);
    // The first piece's row is the base, so whatever is not replaced below, such as category,
    // picture and tax rate, comes from that piece.
    await db.insert('products', [
      {
        ...lines[0]?.product,
        id,
        name,
        sku,
        barcode: null,
        description: `${lines.map(({ product }) => product.name).join(', ')}: chosen to go together.`,
        cost_price: sum('cost_price'),
        selling_price: sum('selling_price'),
        mrp: sum('mrp'),
        is_kit: true,
        status: 'active',
        created_at: moment(20, '10:00'),
        updated_at: moment(20, '10:00'),
      },
    ]);
    // The cost_ratio is a line's share of the set's cost: lines of 600, 300 and 2 × 50 give 0.6,
    // 0.3 and 0.1. Rounding to four places can leave the total slightly off 1.
    await db.insert(
      'bom_components',
      lines.map(({ product, quantity, isOptional }, place) => ({
        company_id,
        parent_product_id: id,
        component_product_id: product.id,
        component_name: product.name,
        quantity,
        unit: 'pcs',
        cost_ratio: Number(((product.cost_price * quantity) / sum('cost_price')).toFixed(4)),
        is_optional: isOptional,
        sequence_order: place + 1,
      })),
    );
  }
}
