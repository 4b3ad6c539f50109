/*
 * Plays attendance, leave and payslips on phones of the demo's employees, against the real
 * backend. Each test first shapes the rows it depends on with `sql`, then works through the
 * screens, and cuts the network where a lost request or answer matters. The first and third tests
 * end by reading the database, since a screen alone would not show a duplicate punch or a wrongly
 * charged balance.
 */
import { demoId } from '@backend/demo/ids';
import { workerId } from '@backend/demo/workforce/workers';
import { sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { parseCurrency } from '@/ui/amounts/money';
import { closeApps, openApp, restartApp } from './support/app';
import { cutNetwork } from './support/network';
import { setPosition } from './support/position';
import { openRoute } from './support/routes';
import { button, buttons, told } from './support/taps';
import { typeInto } from './support/typing';

afterAll(closeApps);

const SHOWROOM = { latitude: 25.1312, longitude: 55.2296 };

/** Digit by digit, in the order of the browser's field: month, day, year. */
async function typeDate(page: Page, label: string, date = '') {
  // The field wants its parts in another order than the database gives them: 2026-06-01 is typed
  // as 06012026.
  const [year, month, day] = date.split('-');
  await page.getByLabel(label).pressSequentially(`${month}${day}${year}`);
}

async function openPunch(login: string) {
  const page = await openApp(login);
  await setPosition(page, SHOWROOM);
  await page.context().grantPermissions(['camera', 'geolocation']);
  return page;
}

async function takeSelfie(page: Page) {
  // Above 2 the video has frames to play on with, so the camera is running. Without a video
  // element the value is 0 and the wait goes on.
  await page.waitForFunction(() => (document.querySelector('video')?.readyState ?? 0) > 2);
  await button(page, 'Take photo').click();
}

test('a punch counts once after a double tap, a lost answer and a restart; one outside the fence is confirmed and held', async () => {
  const punches = () =>
    sql(
      `select event_type, is_within_geofence, photo_url is not null as has_photo from wos_attendance_events
       where worker_id = $1 and id in (
         select punch_id from internal.wos_punch_days where work_date = wos_attendance_business_day(company_id, $1)
       ) order by event_time`,
      [workerId('sara')],
    );
  // On a night shift her business day goes on, should midnight come.
  await sql(
    `update wos_roster_assignments a set is_off = false, shift_id = s.id from wos_shifts s
     where s.company_id = a.company_id and s.code = 'NIGHT'
       and worker_id = $1 and work_date = wos_attendance_business_day(a.company_id, worker_id)`,
    [workerId('sara')],
  );
  const sara = await openPunch('sara');
  await openRoute(sara, 'Punch');
  // Waits until both the position and the fence are known, so that the punch is judged as inside.
  await sara.getByText('0 m · Al Quoz Showroom').waitFor();
  // The backend still carries out the write; only its answer is lost. The app can't tell this from
  // a write that never arrived.
  const unheard = await cutNetwork(sara, 'before its answer arrives', (request) =>
    request.endsWith('commit_writes'),
  );
  // Both clicks happen in one call inside the page, with no time for the screen to redraw between
  // them. Two clicks from the driver would be further apart.
  await button(sara, 'Punch In').evaluate((element: HTMLElement) => [element.click(), element.click()]);
  await takeSelfie(sara);

  // The app is ended before it has heard of the punch. Opened again, it shows that the punch is there.
  await sara.getByRole('alertdialog').waitFor();
  // The restart comes before `restore`, so the old run of the app can't hear of its punch after
  // all.
  await restartApp(sara);
  unheard.restore();
  await openRoute(sara, 'Punch');
  await sara.getByText(/^Last: IN at/).waitFor();

  // Where only the answer gets lost, the screen shows the punch by itself.
  const gap = await cutNetwork(sara, 'before its answer arrives', (request) =>
    request.endsWith('commit_writes'),
  );
  await button(sara, 'Break Out').click();
  await takeSelfie(sara);
  await told(sara, 'No answer came');
  gap.restore();
  await sara.getByText(/^Last: BREAK_START at/).waitFor();

  // The worker's location has changed and the screen can't get its fence, so the press asks for it.
  await button(sara, 'Back — Attendance').click();
  await sql("update wos_work_locations set name = 'The Showroom' where geo_fence_radius_meters = 150");
  // 0.01 degrees further north is about 1112 m, far outside the fence of 150 m. The alert below
  // names both numbers.
  await setPosition(sara, { ...SHOWROOM, latitude: 25.1412 });
  const noFence = await cutNetwork(sara, 'before it is sent', (request) =>
    request.endsWith('resolve_worker_geofence'),
  );
  await openRoute(sara, 'Punch');
  // Without this wait the network could be restored before the screen has asked, and it would then
  // get its fence.
  await noFence.hit;
  await sara.frameLocator('iframe[title="Map"]').getByText('The Showroom').waitFor();
  await button(sara, 'Punch Out').click();
  noFence.restore();
  await takeSelfie(sara);
  await told(sara, 'You are 1112m from The Showroom (fence 150m).', 'Record punch');
  await told(sara, 'outside the geofence, it counts once a supervisor approves it');

  // Exactly three rows, in order of time: neither the double tap nor the lost answers left a
  // second punch.
  expect(await punches()).toEqual([
    { event_type: 'in', is_within_geofence: true, has_photo: true },
    { event_type: 'break_start', is_within_geofence: true, has_photo: true },
    { event_type: 'out', is_within_geofence: false, has_photo: true },
  ]);
  // The punch outside the fence is stored, but the day has no end until it is approved.
  expect(
    await sql(
      'select last_out from wos_attendance_daily where worker_id = $1 and work_date = wos_attendance_business_day(company_id, worker_id)',
      [workerId('sara')],
    ),
  ).toEqual([{ last_out: null }]);
});

test('a night with a break across midnight is one day, which shows in the history and can be corrected', async () => {
  await sql(
    `insert into wos_roster_assignments (company_id, worker_id, work_date, shift_id)
     select company_id, $1, '2025-03-10', id from wos_shifts where company_id = $2 and code = 'NIGHT'`,
    [workerId('samir'), demoId('company:oasis')],
  );
  // Only the punches made below may count towards the hours and the history.
  await sql('delete from wos_attendance_events where worker_id = $1', [workerId('samir')]);
  const samir = await openPunch('samir');
  /** Sets the phone's clock, and the one by which the backend tells the business day. */
  const setClocks = async (time: string) => {
    // Day and time come as one piece: '10T22:00' becomes 2025-03-10T22:00:00+04:00.
    const instant = `2025-03-${time}:00+04:00`;
    // The function is replaced in the database itself, with the instant written into its body, so
    // it stays at that moment until the next call.
    await sql(`create or replace function wos_attendance_business_day(p_company_id uuid, p_worker_id uuid) returns date
      language sql as $$ select internal.wos_business_day_at(p_company_id, p_worker_id, '${instant}') $$`);
    // This moves the page's date without firing its timers. Both clocks must move together, or
    // phone and backend would disagree about the day.
    await samir.clock.setSystemTime(instant);
  };
  const punch = async (name: string, time: string, done: string) => {
    await setClocks(time);
    await button(samir, name).click();
    await takeSelfie(samir);
    // `slice(3)` drops the day and the T, leaving the 22:00 that the alert shows.
    await told(samir, `You've ${done} at ${time.slice(3)}`);
    await samir.getByText('Punched in on time').waitFor();
  };
  await setClocks('10T21:50');
  await openRoute(samir, 'Punch');
  await samir.getByText('Night Shift · 22:00–07:00').waitFor();
  await punch('Punch In', '10T22:00', 'punched IN');
  await punch('Break Out', '10T23:45', 'started your break');
  await punch('Break In', '11T00:15', 'ended your break');
  await setClocks('11T06:30');
  // A second punch in, after midnight, must still find the one of the evening before. It is
  // cancelled, so the night keeps its four punches.
  await button(samir, 'Punch In').click();
  await takeSelfie(samir);
  await told(samir, 'You punched IN at 22:00, and not OUT since then.', 'Cancel');
  await punch('Punch Out', '11T06:30', 'punched OUT');
  await samir.getByText('10:00 PM IN').waitFor();
  await setClocks('11T15:00');
  // By 15:00 the next business day has begun, and the night's punches leave the screen.
  await samir.getByText('10:00 PM IN').waitFor({ state: 'detached' });

  await openRoute(samir, 'AttendanceHistory');
  await button(samir, 'Mar 10, Present').click();
  // From 22:00 to 06:30 is 8.5 hours, less the half hour of break from 23:45 to 00:15.
  await samir.getByText('8.0 hrs').waitFor();
  // The seconds are left open because the phone's clock runs on after it is set.
  await samir.getByText(/^11:45:\d\d PM$/).waitFor();
  await button(samir, 'Request correction').click();
  await typeInto(samir.getByLabel('Check out (HH:MM)'), '07:00');
  await typeInto(samir.getByLabel('Reason'), 'Loaded the last van');
  await button(samir, 'Send request').click();
  await told(samir, 'Your supervisor will review the correction.');
  await samir.getByText('Correction pending').waitFor();
  await button(samir, 'Withdraw').click();
  await told(samir, 'Withdraw request?', 'Withdraw');
  await samir.getByText('Correction withdrawn').waitFor();
});

// The Monday is that of the week holding 1 June, so it can fall in late May: for 2027 it is 31
// May.
test("a leave is applied for, approved and charged, and a colleague's late rejection changes nothing", async () => {
  // Monday to Wednesday of next June, far from the demo's own applications.
  const [dates] = await sql<Record<'monday' | 'wednesday', string>>(
    `select monday::text, (monday + 2)::text as wednesday
     from (select date_trunc('week', date_trunc('year', now()) + interval '1 year 5 months')::date as monday) week`,
  );
  // With no other application waiting, the buttons below can only mean this one, and both lists
  // end up empty.
  await sql("delete from wos_leave_applications where status = 'pending'");
  // Layla decides without a worker profile of her own.
  await sql('update wos_workers set user_id = null, email = null where id = $1', [workerId('layla')]);
  const [omar, hana, layla] = await Promise.all([openApp('omar'), openApp('hana'), openApp('layla')]);

  await openRoute(omar, 'LeaveApply');
  await button(omar, 'Annual Leave').click();
  await typeDate(omar, 'Start Date', dates?.monday);
  await typeDate(omar, 'End Date', dates?.wednesday);
  await typeInto(omar.getByLabel('Reason'), 'Moving house');
  await button(omar, 'Submit Request').click();
  await button(omar, 'View My Requests').click();
  await omar.getByText('(3 days)').waitFor();

  // Both supervisors must have the request on their screens before either decides; Layla's late
  // answer depends on it.
  for (const supervisor of [hana, layla]) {
    await openRoute(supervisor, 'LeaveList');
    await supervisor.getByRole('tab', { name: 'Approvals' }).click();
    await supervisor.getByText('Moving house').waitFor();
  }
  await button(layla, 'Reject').click();
  await typeInto(layla.getByLabel('Reason for rejection'), 'Stock-taking');
  // Everything is cut before it is sent, so this rejection never reaches the backend and Hana can
  // still approve.
  const gap = await cutNetwork(layla);
  await button(layla, 'Confirm Rejection').click();
  await told(layla, 'No answer came');
  gap.restore();

  await button(hana, 'Approve').click();
  await told(hana, 'Approve Leave', 'Approve');
  await hana.getByText('No pending approvals').waitFor();
  // The form is still open with its reason. This time the press gets through, and the backend
  // refuses it.
  await button(layla, 'Confirm Rejection').click();
  await told(layla, 'This leave request has already been approved');
  await layla.getByText('No pending approvals').waitFor();

  // The leave is charged once, for three days, and the refused rejection has given nothing back.
  expect(
    await sql(
      `select status, used, current_balance from wos_leave_applications join wos_leave_balances using (worker_id, leave_type_id)
       where reason = 'Moving house' and year = extract(year from start_date)`,
    ),
  ).toEqual([{ status: 'approved', used: 3, current_balance: 27 }]);
});

test('a payslip opens and adds up; without a network nobody is told that they have no profile', async () => {
  const bilal = await openApp('bilal');
  // Only the request for the worker's profile fails, and it has to be cut before the screen opens
  // and sends it.
  const gap = await cutNetwork(bilal, 'before it is sent', (request) =>
    request.endsWith('resolve_my_worker'),
  );
  await openRoute(bilal, 'Payslip');
  await bilal.getByText('Could not reach the server to load your worker profile').waitFor();
  gap.restore();
  await button(bilal, 'Retry').click();
  await buttons(bilal, /Net Pay/)
    .first()
    .click();

  /** In cents: the card's total, then its lines. */
  const amounts = async (title: string) => {
    const card = await bilal.getByRole('heading', { name: title }).locator('../..').innerText();
    // The sign is kept and whole cents are compared, so that adding fractions can't spoil the
    // equality: -AED 120.60 becomes -12060.
    return (card.match(/-?AED\s[\d,.]+/g) ?? []).map((amount) => Math.round(parseCurrency(amount) * 100));
  };
  const sum = (lines: number[]) => lines.reduce((total, line) => total + line, 0);
  // The first amount on a card is its total, the rest are its lines.
  const [gross = 0, ...earnings] = await amounts('Earnings');
  const [deducted = 0, ...deductions] = await amounts('Deductions');
  expect(deductions).toContain(-12060);
  expect([sum(earnings), sum(deductions)]).toEqual([gross, deducted]);
  const net = await bilal.getByText('Net Pay').last().locator('..').innerText();
  // Deductions are negative already, so the net is a sum and not a difference.
  expect(Math.round(parseCurrency(net) * 100)).toBe(gross + deducted);

  await bilal.goBack();
  await bilal.getByText('View your salary details').waitFor();
});
