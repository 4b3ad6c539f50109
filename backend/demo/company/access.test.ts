/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { sql } from '@backend/testing/rows';
import { canViewScreen, type ScreenPermission } from '@/app/access/permissions';
import { SCREEN_CATALOG } from '@/operations/tools/screenCatalog';

/**
 * Finds the permissions through the company and role of the user, so it checks what the role was
 * given. A bare login means somebody at oasis; people of meridian need the full address.
 */
const permissionsOf = (login: string) =>
  sql<ScreenPermission>(
    `select p.* from mobile_screen_permissions p join users u using (company_id, role_id) where u.email = $1`,
    [login.includes('@') ? login : `${login}@oasis.example`],
  );

// The names in the table must equal the expected list exactly, over all companies. A launchable
// tool that no role has fails the test, and so does a permission for an unknown screen. Names are
// distinct in the query, so an extra screen that later becomes launchable has to leave the list
// here, or it would be expected twice.
test('permissions name the tools and the few screens that ask for their own, and the owner may open every one', async () => {
  const tools = SCREEN_CATALOG.filter(({ launchable }) => launchable).map(({ id }) => id);
  const screens = [...tools, 'checkout', 'quotedetail', 'podetail', 'editproduct', 'products'];
  const rows = await sql<{ screen_name: string }>(
    'select distinct screen_name from mobile_screen_permissions',
  );
  expect(rows.map((row) => row.screen_name).sort()).toEqual(screens.sort());
  for (const owner of ['layla', 'arjun@meridian.example']) {
    const permissions = await permissionsOf(owner);
    expect(screens.filter((screen) => !canViewScreen(screen, permissions, true))).toEqual([]);
  }
});

// Each row holds a login, the screens that the person must see and those that must stay closed,
// with spaces between the names.
test.each([
  ['sara', 'salesbucket quotes inventory leads', 'payments stockadjustment frontoffice'],
  ['reem', 'frontoffice customercreate sessions', 'salesbucket quotes payments'],
  ['khalid', 'deliveryassignment frontoffice salesbucket', 'payments transactions stockadjustment'],
  ['yusuf', 'cashiersettlement payments invoices', 'quotes transactions'],
  ['nadia', 'transactions vendorbills financehub', 'salesbucket stockadjustment teamdashboard'],
  ['tariq', 'stocktransfer receiving deliveryassignment', 'payments salesbucket customers'],
  ['farah', 'createpo manufacturingqueue receiving vendorbills', 'payments stockadjustment'],
  ['samir', 'deliveryassignment driverroute', 'cashiersettlement invoices inventory'],
  ['bilal', 'driverroute drivercollections punch', 'customers invoices inventory'],
  ['hana', 'teamdashboard leavelist', 'customers payments inventory'],
])('%s sees the screens of the job and not those of others', async (login, allowed, refused) => {
  const permissions = await permissionsOf(login);
  // Filtering keeps the order of the names, so the allowed list can be compared as it was written,
  // and one refused name that gets through breaks the empty list.
  const seen = (names: string) => names.split(' ').filter((name) => canViewScreen(name, permissions, true));
  expect(seen(allowed)).toEqual(allowed.split(' '));
  expect(seen(refused)).toEqual([]);
});
