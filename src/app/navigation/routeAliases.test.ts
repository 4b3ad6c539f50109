import { normalizeRoute } from './routeAliases';

test('route names from outside lead to the app’s own routes', () => {
  const routes = ['Receivables', 'POSSessions', 'Invoices', 'receivables', 'constructor', ''].map(
    normalizeRoute,
  );
  expect(routes).toEqual(['Invoices', 'Invoices', 'Invoices', 'receivables', 'constructor', '']);
});
