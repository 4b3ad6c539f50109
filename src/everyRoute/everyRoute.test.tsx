/**
 * The whole app as an Android phone runs it, against the demo company. One route: `npx jest everyRoute -t QuoteDetail`.
 *
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true, "customExportConditions": ["require", "react-native"]}
 */
import { answerWith, sql } from '@backend/testing/rows';
import { screen, waitFor } from '@testing-library/react-native/pure';
import { UNIVERSAL_TABS } from '@/app/access/navigationRecords';
import { navigationRef } from '@/app/navigation/navigationRef';
import { ROUTES } from '@/app/navigation/routes';
import { tap } from '@/ui/testTap';
import { testPhone } from './testPhone';
import { employeeFor, paramsFor } from './testRows';

/**
 * One app serves all tests in this file. It stays mounted and signed in between them, and open()
 * hands over the faults noted so far and clears them, so each result starts from an empty list.
 */
const phone = testPhone();
afterAll(phone.switchOff);

// Each employee signs in once.
const routes = Object.keys(ROUTES).sort((a, b) => employeeFor(a).localeCompare(employeeFor(b)));

// Opened from the login screen, with nobody signed in.
test('ResetPassword opens', async () => {
  await phone.signOut();
  expect(await phone.open('ResetPassword')).toEqual({ shown: 'ResetPassword', faults: [] });
});

// A tab lives inside MainTabs, so it is named through the screen param. The route reported is the
// innermost one, hence the tab's name and not MainTabs.
test.each(UNIVERSAL_TABS.map((tab) => tab.name))('the %s tab opens', async (tab) => {
  await phone.signIn(employeeFor(tab));
  expect(await phone.open('MainTabs', { screen: tab })).toEqual({ shown: tab, faults: [] });
});

// This route has no line in SAMPLES, so its params are written out here.
test('CopilotSOPRunner opens', async () => {
  await phone.signIn(employeeFor('CopilotSOPRunner'));
  const params = { sopKey: 'po_approval', subjectType: 'purchase_order', subjectId: '1' };
  expect(await phone.open('CopilotSOPRunner', params)).toEqual({ shown: 'CopilotSOPRunner', faults: [] });
});

test.each(routes)('%s opens', async (name) => {
  await phone.signIn(employeeFor(name));
  // The params are asked for after signing in, because some samples are loaded through the app's
  // own services.
  expect(await phone.open(name, await paramsFor(name))).toEqual({ shown: name, faults: [] });
});

// A hosted backend may leave these columns empty.
test.each([
  ['Approvals', 'approval_instances', 'source_type'],
  ['Tasks', 'tasks', 'status'],
  ['PODetail', 'purchase_orders', 'po_number'],
  ['OrderDetail', 'sales_orders', 'order_number'],
  ['EditProduct', 'products', 'name'],
])('%s opens where %s have no %s', async (name, table, column) => {
  await phone.signIn(employeeFor(name));
  const params = await paramsFor(name);
  // The constraint has to go first, or the database would refuse the nulls of the next statement.
  await sql(`alter table ${table} alter ${column} drop not null`);
  // There is no where clause, so whichever row the route shows has the column empty.
  await sql(`update ${table} set ${column} = null`);
  expect(await phone.open(name, params)).toEqual({ shown: name, faults: [] });
});

// The answer is replaced by one whose breakdown is null instead of an empty list, which a screen
// that loops over it has to withstand.
test('the records behind a figure open where none fall into groups', async () => {
  await phone.signIn(employeeFor('CrmSummaryStory'));
  await answerWith(
    'crm_summary_detail',
    '{"label": "Orders", "total": 0, "shown": 0, "breakdown": null, "rows": []}',
  );
  expect(await phone.open('CrmSummaryStory', await paramsFor('CrmSummaryStory'))).toEqual({
    shown: 'CrmSummaryStory',
    faults: [],
  });
});

// The number given to tap acts as the time of the tap in milliseconds. Taps 200 after one that
// worked are expected to do nothing (1000 then 1200, 1500 then 1700, 5000 then 5200), while those
// 500 after it work again (1500, 2000).
test('the second tap of a double tap presses nothing on the step or screen that the first has brought up', async () => {
  await phone.signIn(employeeFor('ReceiveGoods'));
  const params = await paramsFor('ReceiveGoods');
  // Dispatched directly, because phone.open would leave the route again before it could be tapped.
  navigationRef.dispatch({ type: 'NAVIGATE', payload: { name: 'ReceiveGoods', params } });
  const back = () => screen.getByLabelText('Back — Receive Goods');
  const shown = () => navigationRef.getCurrentRoute()?.name;
  await waitFor(() => screen.getByText('VERIFY ITEMS'));

  // The first tap goes back one step within the route. Had the second counted too, it would have
  // left ReceiveGoods.
  tap(back(), 1000);
  await waitFor(() => screen.getByText('CONTINUE'));
  tap(back(), 1200);
  expect(shown()).toBe('ReceiveGoods');
  tap(back(), 1500);
  await waitFor(() => expect(shown()).toBe('home'));
  // Now the first tap has changed the screen, and the second lands on a button of the new one.
  tap(screen.getByLabelText(/^Inbox/), 1700);
  expect(shown()).toBe('home');
  tap(screen.getByLabelText(/^Inbox/), 2000);
  await waitFor(() => expect(shown()).toBe('Inbox'));

  // The same rule going forward: the tap that opens step 1/6 must not be followed by a Back that
  // closes it.
  await phone.signIn(employeeFor('CustomProduct'));
  navigationRef.dispatch({ type: 'NAVIGATE', payload: { name: 'CustomProduct' } });
  await waitFor(() => screen.getByText('Create New Custom Product'));
  tap(screen.getByText('Create New Custom Product'), 5000);
  await waitFor(() => screen.getByText('1/6'));
  tap(screen.getByLabelText(/^Back — /), 5200);
  expect(screen.getByText('1/6')).toBeTruthy();
});
