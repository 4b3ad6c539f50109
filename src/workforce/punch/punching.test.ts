/** @jest-environment ./backend/testing/environment.ts */
import { cutNetwork } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { uploadImageToS3 } from '@/app/backend/files/uploads';
import { newId } from '@/app/backend/ids';
import { inDubai, openTestCompany, SHOWROOM, type TestCompany } from '../testRows';
import { geofenceStatus } from './fence';
import { fenceAtPress, recordPunch, successMessage } from './punching';
import { fetchWorkDay, fetchWorkerProfile, type PunchWorker } from './punchReads';

jest.mock('@/app/backend/files/uploads', () => ({ S3_FOLDERS: {}, uploadImageToS3: jest.fn() }));
const upload = jest.mocked(uploadImageToS3);

let at: TestCompany;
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
  await sql('update wos_attendance_events set released_at = now() where id = $1', [stored.id]);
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

test('after a lost answer and a lost look, the next try finds the first punch and tells of that one', async () => {
  const first = await punchAt(FAR);
  const network = cutNetwork('before its answer arrives', () => true);
  await expect(recordPunch(first).finally(network.restore)).rejects.toThrow('Network request failed');
  const stored = await recordPunch({ ...(await punchAt(SHOWROOM)), id: first.id });
  expect(successMessage(stored)).toContain('outside the geofence');
  expect(await rows('events')).toHaveLength(1);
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
});

test('the worker is found by e-mail when no login is linked, and on a backend without work modes', async () => {
  await sql('alter table wos_designations rename work_mode to other_mode');
  const reduced = await profile();
  await sql('alter table wos_designations rename other_mode to work_mode');
  expect(reduced.work_location?.name).toBe('Showroom');
  await sql("update wos_workers set user_id = null, email = 'Sara@test.example' where id = $1", [at.worker]);
  expect((await profile()).id).toBe(at.worker);
});

test('a night belongs to the day on which it began, for the backend and for the screen', async () => {
  await insert(
    'wos_roster_assignments',
    ['2025-03-10', '2025-03-11'].map((work_date) => ({ ...at.hers, work_date, shift_id: at.night })),
  );
  const punches = [
    ['in', '10 22:20'],
    ['break_start', '10 23:45'],
    ['break_end', '11 00:15'],
    ['out', '11 10:59'],
    ['in', '11 11:00'],
  ];
  for (const [event_type, time] of punches)
    await insert('wos_attendance_events', [
      { ...at.hers, event_type, event_time: inDubai(`2025-03-${time}`) },
    ]);

  expect(
    await sql(
      'select status, total_hours, overtime_hours from wos_attendance_daily where worker_id = $1 order by work_date',
      [at.worker],
    ),
  ).toEqual([
    { status: 'late', total_hours: 12.15, overtime_hours: 4.15 },
    { status: 'present', total_hours: 0, overtime_hours: 0 },
  ]);
  const next = await fetchWorkDay(at.company, at.worker, '2025-03-11');
  expect(next.shift?.name).toBe('Night');
  expect(next.punches.map(({ type }) => type)).toEqual(['IN']);
});
