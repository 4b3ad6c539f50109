/*
 * Checks that a row must pass both the chosen filter and the search, with four suppliers told
 * apart by their initials.
 */
import { filterSuppliers, type SupplierFilter } from './supplierFilters';

const plain = {
  contact_person: null,
  city: null,
  code: null,
  status: 'active',
  supplier_type: 'external_vendor',
};
const suppliers = [
  { ...plain, name: 'ACME Trading' },
  { ...plain, name: 'Birch', contact_person: 'Ms Acme', status: 'blacklisted' },
  { ...plain, name: 'Cedar', code: 'MFG-ACME-001', supplier_type: 'internal_manufacturing' },
  { ...plain, name: 'Dune', city: 'Ajman', supplier_type: 'agent' },
];

// The space in ' acme' is searched for too, so only 'Ms Acme' matches. The external filter keeps B
// although it is blacklisted, but not D, whose type is agent.
test.each<[SupplierFilter, string, string]>([
  ['all', 'acme', 'ABC'],
  ['all', ' acme', 'B'],
  ['all', 'AJM', 'D'],
  ['active', 'acme', 'AC'],
  ['external', '', 'AB'],
  ['internal', '', 'C'],
])('%s with "%s" shows %s', (filter, search, initials) => {
  expect(
    filterSuppliers(suppliers, filter, search)
      .map(({ name }) => name[0])
      .join(''),
  ).toBe(initials);
});
