import type { UserAccountRecord } from '@/app/company/records';
import { userRecord } from '@/app/signin/accountRecords';
import { distanceInMetres, distanceText } from '@/platform/location/distance';
import { cashByMethodOf, handoverReference } from './handover/daysCash';
import { dateMark } from './list/listItem';
import { durationText } from './maps/distance';
import { mapLink } from './maps/mapLink';
import type { DeliveryNoteStatus } from './records';
import {
  canAssign,
  displayStage,
  dnSemanticState,
  isTerminal,
  nextState,
  previousState,
} from './statusRules';
import { hasDriverRole } from './vocabulary';

test.each([
  ['Van Crew', 'driver', true],
  ['Fleet Supervisor', 'role_7', true],
  [null, 'DISPATCH', true],
  ['Sales Manager', 'sales', false],
  [null, null, false],
])('whether a role called %s and stored as %s drives', (display_name, name, drives) => {
  const row = { role: { id: '7', name, display_name } } as UserAccountRecord;
  expect(hasDriverRole(userRecord(row, 'Bilal'))).toBe(drives);
});

test.each([
  ['draft', true, false, null, 'assigned', 'Packing', 'Overdue'],
  ['in_transit', false, false, 'assigned', 'delivered', 'In Transit', 'Overdue'],
  ['partial', false, true, null, null, 'Partially Delivered', null],
  ['cancelled', false, true, null, null, 'Cancelled', null],
  ['returned', false, false, null, null, 'Cancelled', null],
])('what the status %s allows, and its mark a day late', (status, ...expected) => {
  const mark = dateMark({ status: status as DeliveryNoteStatus, scheduled_date: '2026-03-01' }, '2026-03-02');
  expect([
    ...[canAssign, isTerminal, previousState, nextState, displayStage].map((rule) => rule(status)),
    mark,
  ]).toEqual(expected);
});

test.each([
  [{ status: 'delivered', cod_required: true }, 'waiting', 'COD unsettled'],
  [{ status: 'in_transit', delivery_date: '2026-03-01' }, 'attention', 'Overdue'],
  [{ status: 'ready', driver_id: null }, 'waiting', 'No driver'],
  [{ status: 'assigned' }, 'healthy', 'Loaded'],
] as const)('the health of %j', (note, state, reason) => {
  const usual = { cod_required: false, cod_settled: false, delivery_date: '2026-03-02', driver_id: 'bilal' };
  expect(dnSemanticState({ ...usual, ...note }, '2026-03-02')).toEqual({ state, reason });
});

test("the day's cash is what this user collected today", () => {
  const now = new Date().toISOString();
  const mine = {
    cod_collected: true,
    cod_amount: 500,
    cod_collected_amount: 450,
    cod_collected_at: now,
    cod_collected_by: 'me',
    cod_payment_method: null,
  };
  const card = { ...mine, cod_payment_method: 'card' };
  const stops = [
    mine,
    card,
    { ...card, cod_collected_amount: null },
    { ...mine, cod_collected_by: 'other' },
    { ...mine, cod_collected_at: '2026-01-01T10:00:00Z' },
  ];
  expect(cashByMethodOf(stops, 'me').map(({ label, amount }) => `${label} ${amount}`)).toEqual([
    'Card 950',
    'Cash 450',
  ]);
  expect(
    [' bilal bin  Omar Khan', ' '].map((name) => handoverReference(name, 'ab12cd').replace(/\d{8}/, 'day')),
  ).toEqual(['HND-day-BBO', 'HND-day-AB12']);
});

test('ways, and the links that lead along them', () => {
  const [here, there] = [
    { latitude: 25, longitude: 55 },
    { latitude: 25.01, longitude: 55.01 },
  ];
  expect([999.6, distanceInMetres(here, there)].map(distanceText)).toEqual(['1000 m', '1.5 km']);
  expect([29, 3590, 5400].map(durationText)).toEqual(['0 min', '1h 0m', '1h 30m']);
  expect(mapLink({ point: there }, here)).toMatch(
    /\/maps\/dir\/\?api=1&origin=25,55&destination=25.01,55.01&travelmode=driving$/,
  );
  expect(mapLink({ address: 'A & B #4' }, here)).toMatch(/\/maps\/search\/\?api=1&query=A%20%26%20B%20%234$/);
  expect(mapLink({}, here)).toBeNull();
});
