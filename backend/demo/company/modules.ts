/*
 * Inserts the rows that describe the app's modules and business models, then links both to the two
 * demo companies. The links name modules and models by id, so the described rows go in first. Both
 * steps read the same two constants, which keeps a link from naming an id that was not inserted.
 */
import type { Database } from '../../server/postgres/database';
import { demoId } from '../ids';

const CATALOGUE = [
  { id: 'settings', name: 'Settings', category: 'core', icon: 'settings', is_core: true },
  { id: 'sales', name: 'Sales', category: 'commerce', icon: 'cart', ai_features: ['quote_follow_up'] },
  {
    id: 'crm',
    name: 'Customers',
    category: 'commerce',
    icon: 'people',
    dependencies: ['sales'],
    ai_features: ['lead_summary'],
  },
  { id: 'inventory', name: 'Inventory', category: 'operations', icon: 'cube' },
  {
    id: 'deliveries',
    name: 'Deliveries',
    category: 'operations',
    icon: 'car',
    dependencies: ['sales', 'inventory'],
  },
  { id: 'purchasing', name: 'Purchasing', category: 'operations', icon: 'bag', dependencies: ['inventory'] },
  { id: 'accounting', name: 'Accounting', category: 'finance', icon: 'calculator' },
  { id: 'workforce', name: 'Workforce', category: 'people', icon: 'time' },
];

const MODELS = [
  { id: 'retail', name: 'Showroom retail', default_modules: ['sales', 'crm', 'inventory', 'accounting'] },
  { id: 'made_to_order', name: 'Made to order', default_modules: ['sales', 'purchasing'] },
];

/** Both demo companies use every module. */
export async function seedModules(db: Database) {
  // The defaults stand before the spread, so an entry overrides them: settings keeps its is_core
  // of true, while inventory gets false. Position gives the order, from settings at 1 to workforce
  // at 8.
  await db.insert(
    'modules',
    CATALOGUE.map((module, index) => ({
      is_core: false,
      dependencies: [],
      ai_features: [],
      display_order: index + 1,
      sidebar_config: { path: `/${module.id}`, icon: module.icon },
      ...module,
    })),
  );
  await db.insert(
    'business_models',
    MODELS.map((model, index) => ({ ...model, display_order: index + 1 })),
  );
  const companies = ['company:oasis', 'company:meridian'].map(demoId);
  await db.insert(
    'company_modules',
    companies.flatMap((company_id) => CATALOGUE.map(({ id }) => ({ company_id, module_id: id }))),
  );
  // The index is the model's, not the company's, so retail is primary for both companies and
  // made_to_order for neither.
  await db.insert(
    'company_business_models',
    companies.flatMap((company_id) =>
      MODELS.map(({ id }, index) => ({ company_id, business_model_id: id, is_primary: index === 0 })),
    ),
  );
}
