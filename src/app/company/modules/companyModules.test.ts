/** @jest-environment ./backend/testing/environment.ts */
import { insert } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { getCompanyBusinessModels, setCompanyBusinessModels } from './businessModels';
import {
  disableModule,
  enableModule,
  enableModules,
  getCompanyEnabledModules,
  initializeCompanyModules,
  isModuleEnabled,
} from './companyModules';
import { getCompanyAiContext, updateCompanyAiContext } from './companySetup';
import { getAvailableAiFeatures, getModuleActivationSummary, getSidebarConfig } from './moduleOverviews';

const user = newId();
/**
 * New for each test, so that what one test switches on can't be seen by the next.
 */
let company: string;
const enabled = async () => (await getCompanyEnabledModules(company)).map((row) => row.module_id);

// The catalogue is written once and shared. Its dependencies form a chain: outreach needs crm, and
// crm needs sales. The core module stands outside it.
beforeAll(async () => {
  const module = (id: string, display_order: number, more: object = {}) => ({
    id,
    name: id.toUpperCase(),
    category: 'commerce',
    display_order,
    ...more,
  });
  await insert('modules', [
    module('base', 1, { is_core: true, category: 'core' }),
    module('sales', 2, { sidebar_config: { path: '/sales', icon: 'cart' }, ai_features: ['quotes'] }),
    module('crm', 3, { dependencies: ['sales'], ai_features: ['quotes', 'leads'] }),
    module('outreach', 4, { dependencies: ['crm'] }),
  ]);
  await insert('business_models', [
    { id: 'retail', name: 'Retail', default_modules: ['sales'], ai_features: ['showroom'] },
    { id: 'rental', name: 'Rental', default_modules: [] },
  ]);
});

beforeEach(async () => {
  company = newId();
  await insert('companies', [{ id: company, company_name: 'Oasis' }]);
});

test('a module needs its dependencies, and they stay while it is on', async () => {
  expect(await enabled()).toEqual([]);
  // Sales is still off, so crm is refused. The answer holds names and not ids, hence the capitals
  // that `module` gives each name.
  expect(await enableModule(company, 'crm', user)).toMatchObject({
    success: false,
    missing_dependencies: ['SALES'],
  });
  // Handed over in the reverse of the order they need. `success` lists them as they were enabled,
  // each after the one it depends on.
  expect(await enableModules(company, ['outreach', 'crm', 'sales'], user)).toEqual({
    success: ['sales', 'crm', 'outreach'],
    failed: [],
  });
  // Outreach is on as well, but it needs sales only by way of crm, so just crm is named.
  expect(await disableModule(company, 'sales', user)).toMatchObject({
    success: false,
    dependent_modules: ['CRM'],
  });
  expect(await disableModule(company, 'outreach', user)).toMatchObject({ success: true });
  expect(await enabled()).toEqual(['sales', 'crm']);
  // Outreach has a row that says it is off, while base has no row for this company. Both must read
  // as false.
  expect(await isModuleEnabled(company, 'outreach')).toBe(false);
  expect(await isModuleEnabled(company, 'base')).toBe(false);
});

test("a new company begins with the core and its business model's modules", async () => {
  await initializeCompanyModules(company, 'retail');
  // Base comes in as a core module, sales through the default modules of retail.
  expect(await enabled()).toEqual(['base', 'sales']);
  expect(await disableModule(company, 'base', user)).toMatchObject({ success: false });
  await setCompanyBusinessModels(company, ['retail', 'rental'], 'retail');
  // The second call has to take rental away again and not merely add to what is there.
  await setCompanyBusinessModels(company, ['retail'], 'retail');
  expect(await getCompanyBusinessModels(company)).toMatchObject([{ business_model_id: 'retail' }]);
  // Quotes comes from sales and showroom from the retail model. Leads is absent because crm is
  // off.
  expect(await getAvailableAiFeatures(company)).toEqual(['quotes', 'showroom']);
  // Base is enabled too, but has no path and so no place in the menu.
  expect(await getSidebarConfig(company)).toMatchObject([{ id: 'sales', path: '/sales', icon: 'cart' }]);
  // The totals count the whole catalogue: commerce has sales, crm and outreach, of which only
  // sales is on.
  expect(await getModuleActivationSummary(company)).toEqual({
    total_modules: 4,
    enabled_modules: 2,
    by_category: { core: { enabled: 1, total: 1 }, commerce: { enabled: 1, total: 3 } },
  });
});

test("changes to the assistant's context keep the rest of it", async () => {
  expect(await getCompanyAiContext(company)).toBeNull();
  await updateCompanyAiContext(company, { tone: 'warm', city: 'Dubai' });
  await updateCompanyAiContext(company, { tone: 'brief' });
  expect(await getCompanyAiContext(company)).toEqual({ tone: 'brief', city: 'Dubai' });
});
