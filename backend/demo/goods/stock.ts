/*
 * Creates the warehouses, spreads each company's products over them and records the counts as
 * first movements. Stock rows and movements come from the same computed list, so their quantities
 * and times agree. Warehouses go in first, as the other rows refer to them by id.
 */
import type { Database } from '../../server/postgres/database';
import { chance } from '../chance';
import type { CompanyName } from '../company/companies';
import { moment } from '../days';
import { demoId } from '../ids';
import { productsOf } from './products';

/**
 * Each company has exactly one default warehouse. It holds a row for every product, so without one
 * a product could end up with no stock row at all.
 */
const WAREHOUSES = [
  {
    id: demoId('warehouse:1'),
    company: 'oasis',
    name: 'Al Quoz Showroom',
    code: 'SHOW',
    warehouse_type: 'retail',
    address_line1: 'Showroom 4, Al Asayel Street',
    city: 'Dubai',
    country: 'UAE',
    manager_id: demoId('user:khalid'),
    is_default: false,
  },
  {
    id: demoId('warehouse:2'),
    company: 'oasis',
    name: 'Jebel Ali Warehouse',
    code: 'JAW',
    warehouse_type: 'storage',
    address_line1: 'Plot 18, Street 1200',
    city: 'Dubai',
    country: 'UAE',
    manager_id: demoId('user:tariq'),
    is_default: true,
  },
  {
    id: demoId('warehouse:3'),
    company: 'oasis',
    name: 'Sharjah Overflow Store',
    code: 'SHJ',
    warehouse_type: 'storage',
    address_line1: 'Industrial Area 11',
    city: 'Sharjah',
    country: 'UAE',
    manager_id: demoId('user:tariq'),
    is_default: false,
  },
  {
    id: demoId('meridian:warehouse:1'),
    company: 'meridian',
    name: 'Peenya Warehouse',
    code: 'PNY',
    warehouse_type: 'storage',
    address_line1: '14, 2nd Stage, Peenya',
    city: 'Bengaluru',
    country: 'India',
    manager_id: demoId('user:arjun'),
    is_default: true,
  },
] satisfies { company: CompanyName; [column: string]: unknown }[];

/** Where the goods are. One product in ten has run out, and some are running low. */
export async function seedStock(db: Database) {
  await db.insert(
    'warehouses',
    WAREHOUSES.map(({ company, ...warehouse }) => ({
      ...warehouse,
      company_id: demoId(`company:${company}`),
    })),
  );
  const stock = (['oasis', 'meridian'] as const).flatMap(stockOf);
  // The unit cost is carried along for the movements and taken out here.
  await db.insert(
    'warehouse_stock',
    stock.map(({ unit_cost, ...row }) => row),
  );
  // A count of zero moves nothing, so such rows get no movement.
  await db.insert(
    'inventory_movements',
    stock.filter(({ quantity_on_hand }) => quantity_on_hand > 0).map(firstCount),
  );
}

function stockOf(company: CompanyName) {
  const draw = chance(`stock of ${company}`);
  const warehouses = WAREHOUSES.filter((warehouse) => warehouse.company === company);
  return productsOf(company).flatMap((product) => {
    // Drawn once per product, so one that has run out is gone from all its warehouses.
    const soldOut = draw.happens(0.1);
    // Three times the threshold: 24 for a threshold of 8. That is the upper bound in the default
    // warehouse, while the others hold up to a third of it, here 8.
    const many = product.low_stock_threshold * 3;
    // The filter goes through all the warehouses before the first row is made, so its draws come
    // before those for the quantities.
    return warehouses
      .filter((warehouse) => warehouse.is_default || draw.happens(0.45))
      .map((warehouse) => {
        // Zero can be drawn as well, so a product that has not run out may still be missing from
        // one warehouse. The reserved quantity below is capped by this figure and cannot exceed
        // it.
        const onHand = soldOut ? 0 : draw.whole(0, warehouse.is_default ? many : Math.ceil(many / 3));
        return {
          company_id: product.company_id,
          product_id: product.id,
          warehouse_id: warehouse.id,
          quantity_on_hand: onHand,
          quantity_reserved: draw.happens(0.2) ? Math.min(onHand, draw.whole(1, 3)) : 0,
          reorder_point: product.low_stock_threshold,
          reorder_quantity: many,
          last_movement_at: moment(draw.whole(1, 120), '08:30'),
          unit_cost: product.cost_price,
        };
      });
  });
}

/**
 * Goes from 0 to the quantity on hand, at the time that the stock row gives as its last movement,
 * so the history adds up to the present stock.
 */
const firstCount = (stock: ReturnType<typeof stockOf>[number]) => ({
  company_id: stock.company_id,
  product_id: stock.product_id,
  warehouse_id: stock.warehouse_id,
  movement_type: 'adjustment',
  quantity: stock.quantity_on_hand,
  quantity_before: 0,
  quantity_after: stock.quantity_on_hand,
  reference_type: 'adjustment',
  unit_cost: stock.unit_cost,
  notes: 'Stock count',
  created_at: stock.last_movement_at,
});
