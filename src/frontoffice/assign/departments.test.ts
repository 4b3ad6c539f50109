import { defaultDepartment, inTwoLevels } from './departments';

jest.mock('@/app/backend/client', () => ({}));

const department = (name: string, parent_id: string | null = null) => ({ id: name, name, parent_id });

test('children follow their department, and what lies deeper or has no parent left comes last', () => {
  const byName = [
    department('A'),
    department('A1', 'A'),
    department('A1x', 'A1'),
    department('A2', 'A'),
    department('B'),
    department('Lost', 'closed'),
  ];
  expect(inTwoLevels(byName).map(({ name }) => name)).toEqual(['A', 'A1', 'A2', 'B', 'A1x', 'Lost']);
});

test('the board opens on the top-level sales department, else on the first', () => {
  const retail = [department('Retail'), department('sales', 'Retail')];
  expect(defaultDepartment([...retail, department('SALES')])?.name).toBe('SALES');
  expect(defaultDepartment(retail)?.name).toBe('Retail');
});
