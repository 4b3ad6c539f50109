/** @jest-environment ./backend/testing/environment.ts */
import { hurryRetries, pressUnheard } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import * as clock from '@/app/company/tenantClock';
import {
  type AttendanceCorrectionInput,
  cancelCorrectionRequest,
  requestAttendanceCorrection,
} from '../attendance/corrections';
import { inDubai, openTestCompany, type TestCompany } from '../testRows';
import { EMPTY_CORRECTION, punchedBreak, readCorrection } from './correctionRules';
import { dayIn, loadAttendance } from './month';

let at: TestCompany;
beforeAll(hurryRetries);
beforeEach(async () => {
  at = await openTestCompany();
});

const march = () => loadAttendance(at.company, at.worker, new Date(2025, 2, 1));
const tenth = async () => dayIn(await march(), '2025-03-10');
/** Answers the request's id. */
async function ask(change: Partial<AttendanceCorrectionInput> = {}) {
  await requestAttendanceCorrection(at.company, at.worker, {
    workDate: '2025-03-10',
    requestedStatus: 'present',
    firstIn: null,
    lastOut: '07:00',
    breakMinutes: 60,
    reason: 'Forgot',
    requestedBy: at.sara,
    ...change,
  });
  const [request] = await sql<{ id: string }>(
    "select id from wos_attendance_correction_requests where worker_id = $1 and status = 'pending'",
    [at.worker],
  );
  return request?.id ?? '';
}

test("a month's punches end and begin at the company's midnight, and the calendar doesn't ask for their day again", async () => {
  const times = [
    '2025-02-28 23:59',
    '2025-03-01 01:30',
    '2025-03-31 23:59:59.500',
    '2025-04-01 01:00',
    ...Array(1000).fill('2025-03-15 12:00'),
  ];
  await insert(
    'wos_attendance_events',
    times.map((time) => ({ ...at.hers, event_type: 'out', event_time: inDubai(time) })),
  );
  const month = await march();
  expect(month.punches).toHaveLength(1002);
  const askForDay = jest.spyOn(clock, 'companyDay');
  expect(['01', '02', '31'].map((day) => dayIn(month, `2025-03-${day}`).style?.label)).toEqual([
    'Awaiting review',
    undefined,
    'Awaiting review',
  ]);
  expect(askForDay).not.toHaveBeenCalled();
});

test.each(['07:00', '06:30'])(
  'after a lost answer the day has one pending request, until %s',
  async (lastOut) => {
    await pressUnheard(ask);
    await ask({ lastOut });
    expect(
      await sql(
        `select requested_last_out::text from wos_attendance_correction_requests where worker_id = $1 and status = 'pending'`,
        [at.worker],
      ),
    ).toEqual([{ requested_last_out: `${lastOut}:00` }]);
  },
);

test('a day has one pending request; withdrawn, it can be asked for again', async () => {
  const id = await ask();
  await expect(ask({ lastOut: '08:00' })).rejects.toThrow(
    'A correction request for this day is already pending',
  );
  await expect(cancelCorrectionRequest(at.company, id, at.hana)).rejects.toThrow('no longer pending');
  await cancelCorrectionRequest(at.company, id, at.worker);
  expect((await tenth()).request?.status).toBe('cancelled');
  await ask({ reason: 'Again' });
  expect((await tenth()).request).toMatchObject({ status: 'pending', reason: 'Again' });
  await expect(ask({ workDate: clock.tenantToday() })).rejects.toThrow('Only a past day');
});

test.each([
  ['09:00', { lastOut: '18:00' }, 8],
  ['09:30', { firstIn: '09:00', lastOut: '17:00' }, 7],
  ['22:00', { lastOut: '07:00' }, 8],
])(
  'begun at %s and corrected by %j, a day has %f hours, whatever is punched later',
  async (came, times, hours) => {
    const punch = (event_type: string, time: string) =>
      insert('wos_attendance_events', [
        { ...at.hers, event_type, event_time: inDubai(`2025-03-10 ${time}`) },
      ]);
    await punch('in', came);
    const id = await ask(times);
    await sql("update wos_attendance_correction_requests set status = 'approved' where id = $1", [id]);
    await punch('out', '23:00');
    expect((await tenth()).row).toMatchObject({
      status: 'present',
      total_hours: hours,
      is_regularized: true,
    });
    await expect(cancelCorrectionRequest(at.company, id, at.worker)).rejects.toThrow('no longer pending');
  },
);

test('a day that was corrected to a leave by mistake gets its punched hours back', async () => {
  const approve = (id: string) =>
    sql("update wos_attendance_correction_requests set status = 'approved' where id = $1", [id]);
  const outside = { geofence_enforced: true, is_within_geofence: false };
  const tooEarly = { ...at.hers, ...outside, event_type: 'in', event_time: inDubai('2025-03-10 07:00') };
  await insert('wos_attendance_events', [tooEarly]);
  const punches = Object.entries({ in: '09:00', break_start: '13:00', break_end: '14:00', out: '18:00' });
  await insert(
    'wos_attendance_events',
    punches.map(([event_type, time]) => ({
      ...at.hers,
      event_type,
      event_time: inDubai(`2025-03-10 ${time}`),
    })),
  );
  expect((await tenth()).row).toMatchObject({ total_hours: 8, last_out: expect.stringMatching('T14:00') });
  await approve(await ask({ requestedStatus: 'leave', lastOut: null, breakMinutes: 0 }));
  await approve(await ask({ lastOut: null }));
  expect((await tenth()).row).toMatchObject({ status: 'present', total_hours: 8 });
  // A time that was corrected stays while the next correction leaves it empty.
  await approve(await ask({ firstIn: '10:00', lastOut: null }));
  await approve(await ask({ lastOut: '17:00' }));
  expect((await tenth()).row).toMatchObject({ total_hours: 6 });
});

test('a further correction of a day opens with the break of the last one that counts', async () => {
  const decide = (id: string, status: string) =>
    sql('update wos_attendance_correction_requests set status = $2 where id = $1', [id, status]);
  await decide(await ask({ breakMinutes: 30 }), 'approved');
  await decide(await ask({ breakMinutes: 0 }), 'rejected');
  expect((await tenth()).breakMinutes).toBe(30);
});

test.each([
  ['in 09:00, break_start 13:00, break_end 13:45, in 14:00', 45],
  ['in 09:00, out 12:30, in 13:30, out 17:00, in 17:10', 70],
  ['IN 09:00, BREAK_START 13:00, BREAK_END 13:45, OUT 17:00, IN 17:10', 55],
  ['in 09:00, break_start 13:00', 0],
  ['in 09:00, break_start 10:00, break_end 10:15, break_start 13:00, out 18:00', 15],
  ['break_end 00:15, out 06:00, in 22:00, break_start 23:45', 0],
  ['out 00:20, in 09:00, break_start 13:00, break_end 13:45', 45],
  ['', 0],
])('the correction of "%s" opens with a break of %i minutes', (made, minutes) => {
  const punches = made.split(', ').map((punch) => {
    const [event_type = '', time] = punch.split(' ');
    return { event_type, event_time: `2025-03-10T${time}Z` };
  });
  expect(punchedBreak(punches.reverse())).toBe(minutes);
});

test.each([
  [{ checkIn: '9:00' }, 'Enter times as'],
  [{ checkOut: '24:00' }, 'Enter times as'],
  [{ checkIn: '09:00', checkOut: '09:00' }, 'Check-out must be after'],
  [{ checkIn: '22:00', checkOut: '06:00' }, 'Check-out must be after'],
  [{ minutes: '' }, 'Break minutes'],
  [{ minutes: '1h' }, 'Break minutes'],
  [{ minutes: '1.5' }, 'Break minutes'],
  [{ reason: ' ' }, 'Tell your supervisor'],
])('the form refuses %j', (change, words) => {
  expect(readCorrection({ ...EMPTY_CORRECTION, reason: 'Forgot', ...change })).toEqual({
    problem: [expect.any(String), expect.stringContaining(words)],
  });
});
