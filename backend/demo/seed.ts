import type { Database } from '../server/database';
import { seedAccess } from './access';
import { seedAccounting } from './accounting';
import { seedApprovals } from './approvals';
import { seedAttendance } from './attendance';
import { seedCompanies } from './companies';
import { seedCompliance } from './compliance';
import { seedCrm } from './crm';
import { seedCustomers } from './customers';
import { seedDeliveries } from './deliveries';
import { seedFeed } from './feed';
import { seedFinance } from './finance';
import { seedFrontOffice } from './frontOffice';
import { seedIdentity } from './identity';
import { seedKits } from './kits';
import { seedLeave } from './leave';
import { seedLookups } from './lookups';
import { seedModules } from './modules';
import { seedOperations } from './operations';
import { seedPayables } from './payables';
import { seedPayroll } from './payroll';
import { seedPeople } from './people';
import { seedProcedures } from './procedures';
import { seedProducts } from './products';
import { seedPurchasing } from './purchasing';
import { seedQuotes } from './quotes';
import { seedReturns } from './returns';
import { seedSales } from './sales';
import { seedStock } from './stock';
import { seedStockRules } from './stockRules';
import { seedSupplierRelations } from './supplierRelations';
import { seedSuppliers } from './suppliers';
import { seedTaskRules } from './taskRules';
import { seedWorkers } from './workers';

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

/** Fills an empty database with the demo companies. A step that fails leaves nothing behind, and the others go on. */
export async function seed(db: Database) {
  const faults: string[] = [];
  for (const step of STEPS) {
    await db.transaction(step).catch((error: Error) => faults.push(`${step.name}: ${error.message}`));
  }
  if (faults.length) throw new Error(faults.join('\n'));
}
