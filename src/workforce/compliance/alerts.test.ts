/** @jest-environment ./backend/testing/environment.ts */
import { insert } from '@backend/testing/rows';
import { setUserContext } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { openTestCompany } from '../testRows';
import { countAlerts, sortAlerts, timeLeft } from './alertRules';
import { acknowledgeAlert, getComplianceAlerts, resolveAlert } from './alerts';

test("a late tap leaves a colleague's decision as it is, and another company's alert is out of reach", async () => {
  const at = await openTestCompany();
  const [pending, overdue] = [newId(), newId()];
  await insert('wos_compliance_alerts', [
    { id: pending, ...at.hers, title: 'Visa', due_date: '2025-03-01' },
    { id: overdue, ...at.hers, title: 'Passport', due_date: '2025-03-02', status: 'overdue' },
  ]);
  await acknowledgeAlert(pending);
  await resolveAlert(overdue);
  setUserContext(at.layla);
  await expect(acknowledgeAlert(pending)).rejects.toThrow('This alert has already been acknowledged');
  await expect(acknowledgeAlert(overdue)).rejects.toThrow('already been resolved');
  await expect(resolveAlert(overdue)).rejects.toThrow('already been resolved');
  await openTestCompany();
  await expect(resolveAlert(pending)).rejects.toMatchObject({ code: 'PGRST116' });
  expect(await getComplianceAlerts(at.company)).toMatchObject([
    { status: 'acknowledged', acknowledged_by: at.hana },
    { status: 'resolved', resolved_by: at.hana },
  ]);
});

const alert = (status: string, due_date: string | null = null, priority = 'medium') => ({
  status,
  due_date,
  priority,
});

test.each([
  ['2025-03-09', '1d overdue', '#DC2626', '#DC2626'],
  ['2025-03-10', 'Due today', '#DC2626', '#DC2626'],
  ['2025-03-11', '1d left', '#EA580C', '#EA580C'],
  ['2025-03-30', '20d left', '#D97706', '#059669'],
  ['2025-04-19', '40d left', '#059669', '#059669'],
])('on 10 March, what is due on %s reads %s', (due, short, band, color) => {
  expect(timeLeft(alert('pending', due), '2025-03-10')).toMatchObject({ short, band, color });
});

test('overdue is what has passed and is not resolved', () => {
  const alerts = [
    alert('pending', '2025-03-09'),
    alert('pending', '2025-03-10'),
    alert('resolved', '2025-03-01'),
    alert('overdue'),
  ];
  expect(countAlerts(alerts, '2025-03-10').overdue).toBe(2);
});

test('alerts go by status, then priority, then due date', () => {
  const ordered = [
    alert('overdue', null, 'low'),
    alert('escalated', null, 'critical'),
    alert('pending', '2025-05-01', 'high'),
    alert('unheard of', '2025-03-01', 'odd'),
    alert('pending', '2025-04-01'),
    alert('resolved', null, 'critical'),
  ];
  expect(sortAlerts([...ordered].reverse())).toEqual(ordered);
});
