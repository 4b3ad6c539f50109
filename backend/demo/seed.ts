import type { Database } from '../server/database';
import { seedAccess } from './access';
import { seedCompanies } from './companies';
import { seedIdentity } from './identity';
import { seedPeople } from './people';
import { seedWorkers } from './workers';

/** Fills an empty database with the demo companies. Each step finds the rows of those before it. */
const STEPS: ((db: Database) => Promise<void>)[] = [
  seedCompanies,
  seedAccess,
  seedPeople,
  seedIdentity,
  seedWorkers,
];

export function seed(db: Database): Promise<void> {
  return db.transaction(async (transaction) => {
    for (const step of STEPS) await step(transaction);
  });
}
