import { setTenantTimezone } from '@/app/company/tenantClock';
import { chooseFix, geofenceStatus, holdQuestion, type ResolvedFence } from './fence';
import { nextPunches, type PunchType, punchesFrom, shiftBadge } from './shiftRules';

beforeAll(() => setTenantTimezone('Asia/Dubai'));

const site = { id: 's', name: 'Showroom', latitude: 25, longitude: 55, geo_fence_radius_meters: 111 };
const fence: ResolvedFence = {
  enabled: true,
  applies: true,
  ruleRadius: null,
  workMode: 'onsite',
  target: site,
};
const north = { latitude: 25.001, longitude: 55, accuracy: 10 };

test.each<[string, Partial<ResolvedFence>, [number | null, boolean | null, boolean]]>([
  ['on the fence is inside', {}, [111, true, false]],
  ["the rule's radius wins", { ruleRadius: 110 }, [111, false, true]],
  ['a fence that does not apply still measures', { ruleRadius: 110, applies: false }, [111, false, false]],
  ['no radius', { target: { ...site, geo_fence_radius_meters: null } }, [111, null, true]],
  ['no coordinates', { target: { ...site, latitude: null } }, [null, null, true]],
  ['no location', { target: null }, [null, null, true]],
])('distance, within and hold: %s', (_, change, expected) => {
  const { distance, within, serverHold } = geofenceStatus({ ...fence, ...change }, north);
  expect([distance, within, serverHold]).toEqual(expected);
});

test('the question says only what is known', () => {
  expect(holdQuestion(geofenceStatus(fence, null))).toMatch(
    /^You are at an unknown distance from Showroom \(fence 111m\)\.\n\n/,
  );
  expect(holdQuestion(geofenceStatus({ ...fence, target: null }, north))).toMatch(
    /from your work location\.\n/,
  );
});

test.each([
  // seconds of the held fix, accuracy of the fresh one, which is taken, whether it says where the phone is
  [3, 30, 'held', true],
  [3, 10, 'fresh', true],
  [90, 30, 'fresh', true],
  [90, null, 'held', true],
  [600, null, 'held', false],
])('a fix of ±10 m and %i s against a fresh one of ±%s m', (seconds, accuracy, taken, isCurrent) => {
  const fresh = accuracy === null ? null : { latitude: 26, longitude: 55, accuracy };
  expect(chooseFix({ fix: north, at: 0 }, fresh, seconds * 1000)).toEqual({
    fix: taken === 'held' ? north : fresh,
    isCurrent,
  });
});

const instant = (time: string) => Date.parse(`2025-03-10T${time}+04:00`);
const shift = {
  id: 'g',
  name: 'General',
  start_time: '09:00:00',
  end_time: '18:00:00',
  grace_period_minutes: null,
};

test.each([
  ['09:00', '18:00', '08:50', '2025-03-10 00:00'],
  ['00:00', '08:00', '00:10', '2025-03-09 20:00'],
  ['22:00', '07:00', '07:10', '2025-03-10 00:00'],
  ['22:00', '07:00', '21:50', '2025-03-10 07:00'],
  ['08:00', '08:00', '07:50', '2025-03-10 04:00'],
])(
  'for a shift from %s to %s the punches that count at %s begin on %s',
  (start_time, end_time, now, first) => {
    const times = { ...shift, start_time, end_time };
    expect(punchesFrom('2025-03-10', times, instant(now))).toBe(Date.parse(`${first}+04:00`));
  },
);

test.each([
  ['08:50', '', 'Shift starts in 10 min'],
  ['09:00', '', 'Grace period · 15 min left'],
  ['09:15', '', 'Grace period · 0 min left'],
  ['09:15:30', '', 'Late by 0 min'],
  ['10:30', '', 'Late by 1h 15m'],
  ['12:15', 'OUT 12:00, IN 09:15:40', 'Punched in on time'],
  ['12:15', 'BREAK_START 12:00, IN 09:00', 'Punched in on time'],
  ['13:05', 'IN 13:00, OUT 12:00, IN 09:20', 'Punched in 5 min late'],
])('at %s after "%s" the badge reads %s', (now, made, label) => {
  const punches = (made ? made.split(', ') : []).map((punch) => {
    const [type, time = ''] = punch.split(' ');
    return { id: punch, type: type as PunchType, time: new Date(instant(time)).toISOString() };
  });
  expect(shiftBadge('2025-03-10', shift, punches, instant(now)).label).toBe(label);
});

test.each([
  [undefined, 'IN', false, false],
  ['IN', 'OUT', true, false],
  ['BREAK_START', 'IN', false, true],
  ['BREAK_END', 'OUT', true, false],
  ['OUT', 'IN', false, false],
  [null, null, false, false],
] as const)('after %s comes %s', (latest, suggested, canStartBreak, canEndBreak) => {
  expect(nextPunches(latest)).toEqual({ suggested, canStartBreak, canEndBreak });
});
