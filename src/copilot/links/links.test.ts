import { claimSourceTarget } from './claimSources';
import { firstNavigableAction, insightTarget, navigateToInsightAction } from './insightLinks';
import { resolveInsightRoute } from './linkTargets';

const poId = '0A1b2c3d-0000-4000-8000-00000000000f';

test.each([
  [' /CRM/Leads// ', 'Leads'],
  ['/purchasing/orders', 'PurchaseOrders'],
  [`/purchasing/orders/${poId}/`, 'PODetail'],
  [' CashCollection', 'CashCollection'],
  [`/Purchasing/orders/${poId}`, null],
  [`/purchasing/orders/${poId}0`, null],
  ['/crm/leads/new', null],
  ['/crm/leads?open=1', null],
  ['//', null],
  [undefined, null],
])('the link %p names %p', (link, route) => expect(resolveInsightRoute(link)).toBe(route));

test.each([
  ['CashCollection', undefined, { route: 'DriverCollections' }],
  [`/purchasing/orders/${poId}`, undefined, { route: 'PODetail', params: { poId } }],
  [`/purchasing/orders/${poId}`, { poId: 'other' }, { route: 'PODetail', params: { poId: 'other' } }],
  ['/purchasing/receipts', undefined, { route: 'Receiving' }],
  ['/purchasing/receipts', { poId }, { route: 'ReceiveGoods', params: { poId } }],
  ['QualityInspection', undefined, { route: 'QualityInspection' }],
  ['LogActivity', undefined, { route: 'LogActivity' }],
  ['ScheduleVisit', undefined, { route: 'ScheduleVisit' }],
  ['InvoiceDetail', undefined, null],
  ['constructor', undefined, null],
])('%p with %p opens %p', (link, params, target) => expect(insightTarget(link, params)).toEqual(target));

test('of the actions that lead somewhere the primary one is taken, else the first', () => {
  const go = (route: string, primary = false) => ({ action_type: 'navigate' as const, route, primary });
  const question = { ...go('Leads', true), action_type: 'run_query' as const };
  expect(firstNavigableAction([question, go('/nowhere', true), go('Leads'), go('Quotes')])).toEqual(
    go('Leads'),
  );
  expect(firstNavigableAction([go('Leads'), go('Quotes', true)])?.route).toBe('Quotes');
  const navigate = jest.fn();
  const opened = [question, go('CRMLeads')].map((action) => navigateToInsightAction({ navigate }, action));
  expect([opened, navigate.mock.calls]).toEqual([[false, true], [['Leads', undefined]]]);
});

test('a source table is found however it is spelled, and only a known one', () => {
  expect(claimSourceTarget(' Sales_Orders ')).toMatchObject({ param: 'orderId', grant: 'orderdetail' });
  expect(['sales_order', '', null].map(claimSourceTarget)).toEqual([null, null, null]);
});
