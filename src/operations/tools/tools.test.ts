import { ROLES } from '@backend/demo/company/roles';
import { getCapabilityPresentation } from '../capabilities/capabilityPresentation';
import { countPendingByRoute } from './pendingCounts';
import { catalogScreen, SCREEN_CATALOG } from './screenCatalog';

jest.mock('@/app/store', () => ({}));
jest.mock('@/app/backend/client', () => ({}));
jest.mock('@/ui/read/useRead', () => ({}));
jest.mock('../capabilities/capabilityPresentation');

test('every tool is the work of some role beside the owner', () => {
  const granted = Object.entries(ROLES).flatMap(([role, { screens }]) => (role === 'admin' ? [] : screens));
  expect(SCREEN_CATALOG.filter(({ id, launchable }) => launchable && !granted.includes(id))).toEqual([]);
  expect(catalogScreen('inventory')?.route).toBe('InventoryHub');
});

test('capabilities that share a screen add up, and one that fails costs only its own count', async () => {
  jest.mocked(getCapabilityPresentation).mockImplementation(async (_company, capability) => {
    if (capability === 'broken') throw new Error('down');
    return capability === 'undeclared' ? null : ({ screen_route: 'VendorBills' } as never);
  });
  const groups = ['record', 'broken', 'undeclared', null, 'check'].map((capability) => ({
    capability,
    pending: 2,
    urgent: 1,
  }));
  expect(await countPendingByRoute('oasis', groups)).toEqual({ VendorBills: { pending: 4, urgent: 2 } });
});
