/** @jest-environment ./backend/testing/environment.ts */
import { insert, sql } from '@backend/testing/rows';
import { newId } from '@/app/backend/ids';
import { getLeaveTypes } from '../leave/leave';
import { getRosterAssignments, getShifts } from '../schedule/rosters';
import { loadSchedule } from '../schedule/week';
import { openTestCompany, type TestCompany } from '../testRows';
import { getWorker, getWorkers } from '../workers/workers';
import { initializeWosForCompany } from './companySetup';
import * as devices from './devices';
import * as organisation from './organisation';
import * as pay from './pay';
import * as time from './time';

/**
 * Opened anew before each test, so the ids a test reads from it belong to the company opened for
 * that test.
 */
let at: TestCompany;
beforeEach(async () => {
  at = await openTestCompany();
});

// The check constraint stands in for a backend that refuses one row. The first run has to name
// that row in its error, and the second has to complete the set-up without doubling what the first
// one wrote.
test('a set-up goes on after a refusal and fails at its end; run again, it restores its values', async () => {
  // Of the leave types in the set-up, only Sick Leave has a quota of 15, so it alone is refused.
  // "not valid" spares the rows already in the table from the check, while new writes still meet
  // it.
  await sql('alter table wos_leave_types add constraint shut check (annual_quota <> 15) not valid');
  await expect(initializeWosForCompany(at.company)).rejects.toThrow('Failed to set up Sick Leave: ');
  await sql('alter table wos_leave_types drop constraint shut');
  // Shifts come after leave types in the set-up, so finding them here proves that the refusal
  // didn't stop the later rows. Four are the set-up's own; the fifth was there before.
  expect(await getShifts(at.company)).toHaveLength(5);
  await initializeWosForCompany(at.company);
  const lists = [
    organisation.getEngagementTypes,
    getLeaveTypes,
    pay.getSalaryComponents,
    pay.getCompensationRules,
    getShifts,
  ];
  // The counts stand in the order of the lists above. They would be higher if the second run had
  // inserted rows again instead of updating those with the same code.
  expect(await Promise.all(lists.map(async (list) => (await list(at.company)).length))).toEqual([
    5, 5, 8, 1, 5,
  ]);
  // The company had this leave type before the set-up ran. The unchanged id shows that the row was
  // updated in place, so whatever refers to it still holds.
  expect((await getLeaveTypes(at.company))[0]).toMatchObject({ id: at.annual, name: 'Annual Leave' });
});

// Opening the second company also makes it the signed-in one. From there on, operations that take
// no company work for the second, while the rows under attack in the assertions belong to the
// first.
test("nothing reads or writes another company's rows", async () => {
  const day = { worker_id: at.worker, work_date: '2025-03-10' };
  // Two assignments for one worker and day: the second has to replace the first, which the last
  // assertion of this test checks.
  await time.createRosterAssignment(at.company, { ...day, notes: 'First' });
  await time.createRosterAssignment(at.company, { ...day, notes: 'Ours' });
  await pay.createWorkerSalary(at.company, { worker_id: at.worker, effective_from: '2025-01-01' });
  const other = await openTestCompany();

  // PGRST116 is PostgREST's code for a single row that wasn't found, and P0002 is PostgreSQL's "no
  // data found". The first two attempts look for the worker itself; the last two create a row that
  // names it, and are stopped by the owner check before anything is written.
  for (const attempt of [
    () => getWorker(at.worker),
    () => organisation.deleteWorker(at.worker),
    () => time.createRosterAssignment(other.company, { ...day, notes: 'Theirs' }),
    () => pay.createAdvance(other.company, { worker_id: at.worker }),
  ])
    await expect(attempt()).rejects.toMatchObject({ code: expect.stringMatching('PGRST116|P0002') });
  // A salary was created for this worker above, so null shows that the company filter hid it. This
  // read answers null instead of failing, hence its place outside the loop.
  expect(await pay.getWorkerSalary(at.worker)).toBeNull();
  // A company_id among the fields is overwritten by the company that the operation works for, on
  // creating as well as on updating.
  expect(
    await organisation.createSkill(other.company, { name: 'Joinery', company_id: at.company }),
  ).toMatchObject({ company_id: other.company });
  expect(await organisation.updateWorker(other.worker, { company_id: at.company })).toMatchObject({
    company_id: other.company,
  });
  // "First" was replaced by "Ours", and "Theirs" was never stored.
  expect(await getRosterAssignments(at.company, {})).toMatchObject([{ notes: 'Ours' }]);
});

test("a worker's schedule holds no colleague's shifts", async () => {
  await insert('wos_roster_assignments', [{ ...at.hers, work_date: '2025-03-10', notes: 'Hers' }]);
  // Days without notes turn into an empty list, which flatMap drops, so only real notes remain.
  const notesOf = async (worker: string) =>
    (await loadSchedule(at.company, worker, '2025-03-09')).days.flatMap(({ notes }) => notes ?? []);
  // The fresh id belongs to no worker, so any note found for it would have leaked from somebody
  // else's schedule.
  expect([await notesOf(at.worker), await notesOf(newId())]).toEqual([['Hers'], []]);
});

test('workers are hired under a free code, counted by designation, and retired', async () => {
  const { id: department_id } = await organisation.createDepartment(at.company, { name: 'Sales' });
  const head = await organisation.createDesignation(at.company, { name: 'Head', level: 1 });
  const { id: designation_id } = await organisation.createDesignation(at.company, {
    name: 'Clerk',
    level: 2,
    reports_to_designation_id: head.id,
  });
  await insert(
    'wos_designation_kpis',
    ['Visits', 'Sales'].map((name) => ({ company_id: at.company, designation_id, name })),
  );
  // The code E-1 is already taken in the test company. The message has to name the code instead of
  // passing on the database's wording.
  await expect(organisation.createWorker(at.company, { employee_code: 'E-1' })).rejects.toThrow(
    'Employee code "E-1" already exists.',
  );
  const { id } = await organisation.createWorker(at.company, {
    employee_code: 'E-2',
    department_id,
    designation_id,
    reporting_manager_id: at.worker,
  });

  expect(await getWorker(id)).toMatchObject({
    created_by: at.hana,
    department: { name: 'Sales' },
    reporting_manager: { first_name: 'Sara' },
  });
  // Sorted by level, so Head (1) comes before Clerk (2). Clerk counts the one worker hired above
  // and the two KPIs, and its missing tasks count as 0 instead of being left out.
  expect(await organisation.getDesignationsExtended(at.company)).toMatchObject([
    { name: 'Head', employee_count: 0 },
    { employee_count: 1, task_count: 0, kpi_count: 2, reports_to_designation: { name: 'Head' } },
  ]);
  // Deleting keeps the row: the worker leaves the list but can still be read by id, with the
  // status "terminated".
  await organisation.deleteWorker(id);
  expect(await getWorkers(at.company)).toMatchObject([{ id: at.worker }]);
  expect((await getWorker(id)).status).toBe('terminated');
});

test('what is written for a worker comes back with its joins', async () => {
  const { company, worker: worker_id } = at;
  const sara = [{ worker: { first_name: 'Sara' } }];

  const device = await devices.createDevice(company, { device_name: 'Gate', work_location_id: at.site });
  const mapping = await devices.createDeviceUser(company, { device_id: device.id, worker_id });
  await devices.updateDeviceStatus(device.id, 'online', '2025-03-10T08:00:00Z');
  // No sync time is passed this time, and the assertion below expects the earlier one to be still
  // there.
  await devices.updateDeviceStatus(device.id, 'offline');
  expect(await devices.getDevices(company)).toMatchObject([
    { status: 'offline', last_sync_at: expect.any(String), work_location: { name: 'Showroom' } },
  ]);
  expect(await devices.getDeviceUsers(device.id)).toMatchObject(sara);
  expect(await devices.getAllDeviceUserMappings(company)).toMatchObject(sara);
  await devices.deleteDeviceUser(mapping.id);
  expect(await devices.getDeviceUsers(device.id)).toEqual([]);

  const order = await time.createWorkOrder(company, { title: 'Repair' });
  await time.createTimeEntry(company, { worker_id, work_order_id: order.id, work_date: '2025-03-10' });
  // The order was created without a status, so "open" is the database's default, and created_by is
  // the operation's stamp.
  expect(await time.getWorkOrders(company, { status: 'open' })).toMatchObject([{ created_by: at.hana }]);
  // Only an end is given, and it is the entry's own day: the end of the range is included, and a
  // missing start sets no limit.
  expect(await time.getTimeEntries(company, { endDate: '2025-03-10' })).toMatchObject([
    { work_order: { title: 'Repair' } },
  ]);

  const period = await pay.createPayrollPeriod(company, { start_date: '2025-03-01', end_date: '2025-03-31' });
  await pay.createPayrollEntry(company, { worker_id, payroll_period_id: period.id });
  expect(await pay.getPayrollEntries(period.id)).toMatchObject(sara);
  expect((await pay.getPayrollPeriod(period.id)).entries).toMatchObject(sara);
  await pay.approveAdvance((await pay.createAdvance(company, { worker_id })).id);
  expect(await pay.getAdvances(company, worker_id)).toMatchObject([
    { status: 'approved', approved_by: at.hana },
  ]);
  // The later salary is stored first, so the assertion below would fail if the last one inserted
  // were taken instead of the one with the latest start.
  for (const effective_from of ['2025-02-01', '2024-01-01'])
    await pay.createWorkerSalary(company, { worker_id, effective_from });
  expect(await pay.getWorkerSalary(worker_id)).toMatchObject({
    effective_from: '2025-02-01',
    components: [],
  });

  const leave = await time.createLeaveApplication(company, {
    worker_id,
    leave_type_id: at.annual,
    start_date: '2025-03-10',
    end_date: '2025-03-10',
    total_days: 1,
  });
  // Only the application's status is written here; the balance of 29 has to follow from that
  // approval of a one-day leave.
  await time.updateLeaveApplication(leave.id, { status: 'approved' });
  expect(await time.getLeaveBalancesByCompany(company, 2025)).toMatchObject([{ current_balance: 29 }]);
});
