/** @jest-environment ./backend/testing/environment.ts */
import { cutNetwork, hurryRetries, pressUnheard, refuse } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { uploadImageToS3 } from '@/app/backend/files/uploads';
import { newId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { setTenantTimezone, startOfDay, tenantToday } from '@/app/company/tenantClock';
import { inDubai, openTestCompany, SHOWROOM, type TestCompany } from '../testRows';
import { geofenceStatus } from './fence';
import { atWorkSince, fenceAtPress, recordPunch, successMessage } from './punching';
import { fetchWorkDay, fetchWorkerProfile, type PunchWorker } from './punchReads';
import type { PunchType } from './shiftRules';

jest.mock('@/app/backend/files/uploads', () => ({ S3_FOLDERS: {}, uploadImageToS3: jest.fn() }));
const upload = jest.mocked(uploadImageToS3);

let at: TestCompany;
beforeAll(hurryRetries);
beforeEach(async () => {
  at = await openTestCompany();
});
beforeEach(() =>
  upload.mockResolvedValue({ success: true, url: 'https://files.example/selfie.jpg', key: '' }),
);

const profile = async () =>
  (await fetchWorkerProfile(at.company, at.sara, 'sara@test.example')) as PunchWorker;
const rows = (table: string) =>
  sql(`select * from wos_attendance_${table} where worker_id = $1`, [at.worker]);

async function punchAt(point: typeof SHOWROOM) {
  const worker = await profile();
  const fix = { ...point, accuracy: 10 };
  const fence = await fenceAtPress(at.company, worker);
  return {
    id: newId(),
    companyId: at.company,
    worker,
    type: 'IN' as const,
    time: nowIso(),
    fix,
    status: fence && geofenceStatus(fence, fix),
    selfie: 'selfie.jpg',
  };
}
const FAR = { ...SHOWROOM, latitude: SHOWROOM.latitude + 0.01 };

test('a punch counts from before the upload, and without a selfie when that fails', async () => {
  let uploadBegan = 0;
  upload.mockImplementation(async () => {
    uploadBegan = Date.now();
    await new Promise((resolve) => setTimeout(resolve, 20));
    return { success: false, error: 'Network request failed' };
  });
  const stored = await recordPunch(await punchAt(SHOWROOM));
  expect(stored).toMatchObject({ photo_url: null, is_within_geofence: true, work_location_id: at.site });
  expect(Date.parse(stored.event_time)).toBeLessThanOrEqual(uploadBegan);
  expect(await rows('daily')).toMatchObject([{ status: 'present' }]);
});

test('a punch outside the fence is told as held, and counts once it is released', async () => {
  const stored = await recordPunch(await punchAt(FAR));
  expect(stored).toMatchObject({
    geofence_enforced: true,
    geofence_distance_meters: 1112,
    is_within_geofence: false,
  });
  expect(successMessage(stored)).toMatch(/^You've punched IN at \d\d:\d\d — outside the geofence/);
  expect(await rows('daily')).toEqual([]);
  await sql('update wos_attendance_events set geofence_enforced = false where id = $1', [stored.id]);
  expect(await rows('daily')).toHaveLength(1);
});

test('where the fence cannot be had, the punch is written unchecked', async () => {
  const network = cutNetwork('before it is sent', (request) => request.includes('rpc/'));
  const punch = await punchAt(FAR).finally(network.restore);
  expect(await recordPunch(punch)).toMatchObject({
    geofence_enforced: false,
    geofence_distance_meters: null,
    work_mode_applied: 'onsite',
    work_location_id: at.site,
  });
});

test('after a lost answer the next try finds the first punch and tells of that one', async () => {
  const first = await punchAt(FAR);
  await pressUnheard(() => recordPunch(first));
  const stored = await recordPunch({ ...(await punchAt(SHOWROOM)), id: first.id });
  expect(successMessage(stored)).toContain('outside the geofence');
  expect(await rows('events')).toHaveLength(1);
  // The next press has a selfie of its own, and is a punch of its own, however soon it comes.
  await recordPunch(await punchAt(SHOWROOM));
  expect(await rows('events')).toHaveLength(2);
});

test("a hybrid worker is measured against the day's rostered location", async () => {
  const branch = newId();
  await insert('wos_work_locations', [
    { id: branch, company_id: at.company, name: 'Branch', ...FAR, geo_fence_radius_meters: 50 },
  ]);
  await sql("update wos_workers set work_mode_override = 'hybrid' where id = $1", [at.worker]);
  expect((await punchAt(FAR)).status).toMatchObject({ enforced: false, locationName: 'Showroom' });
  await sql(
    'insert into wos_roster_assignments (company_id, worker_id, work_date, work_location_id) values ($1, $2, wos_attendance_business_day($1, $2), $3)',
    [at.company, at.worker, branch],
  );
  expect(await recordPunch(await punchAt(FAR))).toMatchObject({
    work_mode_applied: 'hybrid',
    geofence_enforced: true,
    is_within_geofence: true,
    work_location_id: branch,
  });
  expect(await recordPunch(await punchAt(SHOWROOM))).toMatchObject({
    ...SHOWROOM,
    location_accuracy_meters: 10,
    is_within_geofence: false,
    work_location_id: branch,
  });
});

test('without work modes on the backend the worker is found, by e-mail when no login is linked', async () => {
  await sql('alter table wos_designations rename work_mode to other_mode');
  const linked = await profile();
  await sql("update wos_workers set user_id = null, email = 'Sara@test.example' where id = $1", [at.worker]);
  const unlinked = await profile();
  await sql('alter table wos_designations rename other_mode to work_mode');
  const found = { id: at.worker, work_location: { name: 'Showroom' } };
  expect([linked, unlinked]).toMatchObject([found, found]);
});

test('after a lost request the day of the work under way is unknown, not empty', async () => {
  const event_time = new Date(Date.now() - 10 * 3_600_000).toISOString();
  await insert('wos_attendance_events', [{ ...at.hers, event_type: 'in', event_time }]);
  const read = () => fetchWorkDay(at.company, at.worker);
  const network = cutNetwork('before it is sent', (request) => request.endsWith('business_day'));
  await expect(read().finally(network.restore)).rejects.toHaveProperty(
    'message',
    expect.stringMatching('Network request failed'),
  );
  expect((await read()).punches).toMatchObject([{ type: 'IN' }]);
});

test('where business day and shift are refused, the punches are those of today', async () => {
  await insert('wos_attendance_events', [{ ...at.hers, event_type: 'in', event_time: nowIso() }]);
  const takeAgain = refuse('42501', (request) => /business_day|roster/.test(request));
  expect(await fetchWorkDay(at.company, at.worker).finally(takeAgain)).toMatchObject({
    day: tenantToday(),
    shift: null,
    punches: [{ type: 'IN' }],
  });
});

const MIDNIGHT = { name: 'Early', code: 'M', start_time: '00:00', end_time: '08:00' };

test('whoever came before midnight for a shift that begins then is at work after it', async () => {
  const hour = new Date().getUTCHours();
  const zoneAfterMidnight = hour < 12 ? `Etc/GMT+${hour}` : `Etc/GMT-${24 - hour}`;
  await sql('update companies set timezone = $2 where id = $1', [at.company, zoneAfterMidnight]);
  setTenantTimezone(zoneAfterMidnight);
  const shift_id = newId();
  await insert('wos_shifts', [{ id: shift_id, company_id: at.company, ...MIDNIGHT }]);
  await insert('wos_roster_assignments', [{ ...at.hers, work_date: tenantToday(), shift_id }]);
  const beforeMidnight = (hours: number) =>
    new Date(Date.parse(startOfDay(tenantToday())) - hours * 3_600_000).toISOString();
  await insert('wos_attendance_events', [
    { ...at.hers, event_type: 'out', event_time: beforeMidnight(16) },
    { ...at.hers, event_type: 'in', event_time: beforeMidnight(0.1) },
  ]);
  expect((await fetchWorkDay(at.company, at.worker)).punches).toMatchObject([{ type: 'IN' }]);
});

test('whoever punches IN after midnight is asked about the work of last evening, unless it ends a break', () => {
  const since = (...latestFirst: PunchType[]) =>
    atWorkSince({
      day: '2025-03-10',
      shift: null,
      punches: latestFirst.map((type) => ({ id: type, type, time: '2025-03-10T22:00' })),
    });
  expect(since('BREAK_END', 'BREAK_START', 'IN')).toBe('22:00');
  expect(since('BREAK_START', 'IN')).toBeNull();
});

describe('a day of work', () => {
  /** Rosters one shift for all of these days of March 2025, and makes punches such as "in 10 22:20". */
  async function work(days: number[], shift: string | null, punches: string[]) {
    await insert(
      'wos_roster_assignments',
      days.map((day) => ({ ...at.hers, work_date: `2025-03-${day}`, shift_id: shift, is_off: !shift })),
    );
    for (const punch of punches) {
      const [event_type, day, time] = punch.split(' ');
      await insert('wos_attendance_events', [
        { ...at.hers, event_type, event_time: inDubai(`2025-03-${day} ${time}`) },
      ]);
    }
    return sql<{ day: number; status: string; hours: number }>(
      `select extract(day from work_date)::int as day, status, total_hours as hours
       from wos_attendance_daily where worker_id = $1 order by work_date`,
      [at.worker],
    );
  }

  test.each([
    [
      'a rostered night, and the next one from four hours after its end',
      [10, 11],
      () => at.night,
      ['in 10 22:20', 'break_start 10 23:45', 'break_end 11 00:15', 'out 11 10:59', 'in 11 11:00'],
      [
        { day: 10, status: 'late', hours: 12.15 },
        { day: 11, status: 'present', hours: 0 },
      ],
    ],
    [
      'a long day',
      [],
      () => null,
      ['in 10 09:00', 'out 11 00:20', 'in 11 09:00', 'out 11 18:00'],
      [
        { day: 10, status: 'present', hours: 15.33 },
        { day: 11, status: 'present', hours: 9 },
      ],
    ],
    [
      'a night on a day off',
      [10, 11],
      () => null,
      ['in 10 22:00', 'break_start 11 01:00', 'break_end 11 02:00', 'out 11 06:00'],
      [{ day: 10, status: 'present', hours: 7 }],
    ],
    [
      'a shift from midnight, begun before it and within its grace',
      [10, 11],
      async () => {
        const id = newId();
        await insert('wos_shifts', [{ id, company_id: at.company, ...MIDNIGHT }]);
        return id;
      },
      ['in 09 23:55', 'out 10 08:00', 'in 11 00:15', 'out 11 08:15'],
      [
        { day: 10, status: 'present', hours: 8.08 },
        { day: 11, status: 'present', hours: 8 },
      ],
    ],
    [
      'a forgotten "out"',
      [],
      () => null,
      ['in 10 09:00', 'in 11 08:55', 'out 11 18:25'],
      [
        { day: 10, status: 'present', hours: 0 },
        { day: 11, status: 'present', hours: 9.5 },
      ],
    ],
  ])('%s', async (_, days, shift, punches, expected) => {
    expect(await work(days, await shift(), punches)).toEqual(expected);
  });
});
