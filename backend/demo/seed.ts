import type { Database } from '../server/database';
import { seedAccess } from './access';
import { seedCompanies } from './companies';
import { seedCustomers } from './customers';
import { seedLookups } from './lookups';
import { seedPeople } from './people';
import { seedProducts } from './products';
import { seedStock } from './stock';
import { seedSuppliers } from './suppliers';
import { seedWorkers } from './workers';

/** In the order in which the rows refer to one another. */
const STEPS: ((db: Database) => Promise<void>)[] = [
  seedCompanies,
  seedAccess,
  seedPeople,
  seedWorkers,
  seedCustomers,
  seedLookups,
  seedSuppliers,
  seedProducts,
  seedStock,
];

/** Fills an empty database with the demo companies. */
export function seed(db: Database): Promise<void> {
  return db.transaction(async (transaction) => {
    for (const step of STEPS) await step(transaction);
  });
}
