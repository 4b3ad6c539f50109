/** @jest-environment ./backend/testing/environment.ts */
import { insert } from '@backend/testing/rows';
import { configureStore } from '@reduxjs/toolkit';
import { newId } from '../backend/ids';
import {
  clearNavigationConfig,
  fetchQRScanPermissions,
  fetchScreenPermissions,
  markPermissionsLoaded,
  navigationConfigReducer,
  refreshNavigationData,
} from './navigationState';

/**
 * One store serves the tests in turn; clearing it in afterEach keeps one test's rows out of the
 * next.
 */
const store = configureStore({ reducer: { navigationConfig: navigationConfigReducer } });
/**
 * A function, so that each expectation reads the state of that moment and not an earlier snapshot.
 */
const section = () => store.getState().navigationConfig;
const companyId = newId();
const [seller, driver] = [newId(), newId()];
/**
 * Keeps the real fetch, which answerWith replaces globally. Without the restore in afterEach, a
 * canned reply would leak into the next test.
 */
const { fetch } = globalThis;

beforeAll(async () => {
  await insert('companies', [{ id: companyId, company_name: 'Acme' }]);
  await insert('roles', [
    { id: seller, company_id: companyId, name: 'seller' },
    { id: driver, company_id: companyId, name: 'driver' },
  ]);
  await insert('mobile_screen_permissions', [
    { company_id: companyId, role_id: seller, screen_name: 'quotes', can_view: true },
  ]);
  // The driver gets no rows in either table, so anything found in force for that role would have
  // come from the seller.
  await insert('qr_scan_permissions', [{ company_id: companyId, role_id: seller, can_see_cost_price: true }]);
});

afterEach(() => {
  globalThis.fetch = fetch;
  store.dispatch(clearNavigationConfig());
});

const answerWith = (body: string, status: number) => {
  // A new Response is built for each call, because a body can be read only once and a refresh may
  // send several requests.
  globalThis.fetch = async () => new Response(body, { status });
};

test('the role’s rows are read, with or without a configuration of its own', async () => {
  await store.dispatch(refreshNavigationData({ companyId, roleId: seller }));
  expect(section()).toMatchObject({
    configFetched: true,
    permissionsLoaded: true,
    loading: false,
    config: null,
  });
  expect(section().tabs.map((tab) => tab.name)).toEqual(['home', 'operations', 'crm', 'sales']);
  expect(section().screenPermissions.map((row) => row.screen_name)).toEqual(['quotes']);
});

test('a lost answer keeps the rows of the same role, and refuses nothing to another one', async () => {
  // unwrap() gives the thunk's own value, or throws if it was rejected. That value says whether an
  // answer was lost: false after a good read or a 403, true after a 503.
  const isLost = (roleId: string) => store.dispatch(refreshNavigationData({ companyId, roleId })).unwrap();
  expect(await isLost(seller)).toBe(false);
  const { qrScanPermissions } = section();
  expect(qrScanPermissions).toMatchObject({ can_see_cost_price: true });
  answerWith('{"message":"busy"}', 503);
  expect(await isLost(seller)).toBe(true);
  expect(section()).toMatchObject({ permissionsError: 'busy', permissionsLoaded: true, qrScanPermissions });
  expect(section().screenPermissions).toHaveLength(1);

  // Only the role changes, and that is enough to drop the seller's rows. permissionsLoaded goes
  // back to false, so the driver's rights count as unknown, not as refused.
  expect(await isLost(driver)).toBe(true);
  expect(section()).toMatchObject({ permissionsLoaded: false, qrScanPermissions: null });

  // A 403 is a definite answer, unlike the 503: the permissions count as loaded, with no rows.
  answerWith('{"code":"42501","message":"permission denied"}', 403);
  expect(await isLost(driver)).toBe(false);
  expect(section()).toMatchObject({ permissionsLoaded: true, screenPermissions: [] });
});

test('refused scan permissions leave none in force', async () => {
  const read = () => store.dispatch(fetchQRScanPermissions({ companyId, roleId: seller }));
  await read();
  // Shows that the permissions were in place first; without this, the null below would prove
  // nothing.
  expect(section().qrScanPermissions).toMatchObject({ can_see_cost_price: true });
  answerWith('{"code":"42501","message":"permission denied"}', 403);
  await read();
  expect(section()).toMatchObject({ qrScanPermissions: null, qrPermissionsLoaded: true });
});

test('a web page in place of rows is reported by its title', async () => {
  answerWith('<!DOCTYPE html><html><head><title>Hotel Wi-Fi</title></head></html>', 502);
  await store.dispatch(fetchScreenPermissions({ companyId, roleId: seller }));
  expect(section().permissionsError).toBe('Hotel Wi-Fi');
});

test('an answer that comes after sign-out or after the role was lost is dropped', async () => {
  // Not awaited, so the read is still under way when markPermissionsLoaded runs. The seller's
  // quotes row then comes too late and must not be stored.
  const late = store.dispatch(fetchScreenPermissions({ companyId, roleId: seller }));
  store.dispatch(markPermissionsLoaded());
  await late;
  expect(section()).toMatchObject({ screenPermissions: [], permissionsLoaded: true, loading: false });

  // The same race against a full reset: the refresh ends after the section was cleared and must
  // leave it empty.
  const later = store.dispatch(refreshNavigationData({ companyId, roleId: seller }));
  store.dispatch(clearNavigationConfig());
  await later;
  expect(section().screenPermissions).toEqual([]);
});
