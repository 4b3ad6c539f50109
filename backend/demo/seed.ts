/*
 * Runs the seeding steps one after another on one database, each in a transaction of its own. The
 * steps pass nothing to each other in memory: a later one finds what it needs in the rows that
 * earlier ones wrote, so a new step belongs after those whose rows it refers to. When a step
 * fails, the rest do not run, and nothing here removes what the finished steps wrote.
 */
import type { DatabaseError } from 'pg';
import type { Database } from '../server/postgres/database';
import { seedPayables } from './buying/payables';
import { seedPurchasing } from './buying/purchasing';
import { seedSupplierRelations } from './buying/supplierRelations';
import { seedSuppliers } from './buying/suppliers';
import { seedAccess } from './company/access';
import { seedCompanies } from './company/companies';
import { seedIdentity } from './company/identity';
import { seedModules } from './company/modules';
import { seedPeople } from './company/people';
import { seedKits } from './goods/kits';
import { seedLookups } from './goods/lookups';
import { seedProducts } from './goods/products';
import { seedStock } from './goods/stock';
import { seedStockRules } from './goods/stockRules';
import { seedAccounting } from './money/accounting';
import { seedFinance } from './money/finance';
import { seedCrm } from './selling/crm';
import { seedCustomers } from './selling/customers';
import { seedDeliveries } from './selling/deliveries';
import { seedFrontOffice } from './selling/frontOffice';
import { seedQuotes } from './selling/quotes';
import { seedReturns } from './selling/returns';
import { seedSales } from './selling/sales';
import { seedApprovals } from './tasks/approvals';
import { seedFeed } from './tasks/feed';
import { seedOperations } from './tasks/operations';
import { seedProcedures } from './tasks/procedures';
import { seedTaskRules } from './tasks/taskRules';
import { seedAttendance } from './workforce/attendance';
import { seedCompliance } from './workforce/compliance';
import { seedLeave } from './workforce/leave';
import { seedPayroll } from './workforce/payroll';
import { seedWorkers } from './workforce/workers';

/** In the order in which the rows refer to one another. */
const STEPS: ((db: Database) => Promise<void>)[] = [
  seedCompanies,
  seedModules,
  seedAccess,
  seedPeople,
  seedIdentity,
  seedWorkers,
  seedLeave,
  seedAttendance,
  seedPayroll,
  seedCompliance,
  seedCustomers,
  seedLookups,
  seedSuppliers,
  seedProducts,
  seedSupplierRelations,
  seedStock,
  seedKits,
  seedSales,
  seedFrontOffice,
  seedQuotes,
  seedReturns,
  seedCrm,
  seedAccounting,
  seedFinance,
  seedStockRules,
  seedDeliveries,
  seedPurchasing,
  seedPayables,
  seedApprovals,
  seedOperations,
  seedTaskRules,
  seedFeed,
  seedProcedures,
];

/**
 * Fills an empty database with the demo companies. Stops at the first fault and names the file and the line that it comes from, and what
 * the database tells beside its message, such as the refused row.
 */
export async function seed(db: Database) {
  // The await inside the loop keeps the order; started together, steps would look for rows that
  // are not there yet.
  for (const step of STEPS) {
    await db.transaction(step).catch(({ message, stack, detail, where }: DatabaseError) => {
      // Takes the first frame under backend/demo and leaves out the column:
      // 'backend/demo/money/finance.ts:44:12' gives the path and 44. Without a stack or a matching
      // frame, the name of the step's function stands in.
      const [place] = stack?.match(/backend\/demo\/[^:]+:\d+/) ?? [step.name];
      // `detail` wins over `where`, and an ordinary error, which has neither, is reported with
      // just its place and message.
      throw new Error([place, message, detail || where].filter(Boolean).join(': '));
    });
  }
}
