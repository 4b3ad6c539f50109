import { ROLES } from '@backend/demo/company/roles';
import { currentAccess } from '@/app/access/access';
import { ROUTES, type RouteName } from '@/app/navigation/routes';
import { getCapabilityPresentation } from '../capabilities/capabilityPresentation';
import { countPendingByRoute } from './pendingCounts';
import { catalogScreen, SCREEN_CATALOG } from './screenCatalog';

jest.mock('@/app/store', () => ({
  store: { getState: () => ({ navigationConfig: { screenPermissions: [], permissionsLoaded: true } }) },
}));
jest.mock('@/app/backend/client', () => ({}));
jest.mock('@/ui/read/useRead', () => ({}));
jest.mock('../capabilities/capabilityPresentation');

test('a route needs a permission exactly when the catalog names it', () => {
  // The role holds no permission.
  const { canOpen } = currentAccess();
  const guarded = (Object.keys(ROUTES) as RouteName[]).filter((route) => !canOpen(route));
  expect(guarded.sort()).toEqual(SCREEN_CATALOG.map(({ route }) => route).sort());
  expect(catalogScreen('inventory')?.route).toBe('InventoryHub');
});

test('every screen is the work of some role beside the owner', () => {
  const granted = Object.entries(ROLES).flatMap(([role, { screens }]) => (role === 'admin' ? [] : screens));
  expect(SCREEN_CATALOG.filter(({ id }) => !granted.includes(id))).toEqual([]);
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
