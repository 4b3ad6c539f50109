/*
 * Sets up leave types, yearly balances and a handful of applications whose dates move with the
 * current week. Types come first, since balances are selected from them and applications point to
 * them by derived id. GROWING_LEAVE is a separate statement for adding volume: it takes a company
 * and a size, and picks only added workers who have no application yet, so that another run moves
 * on to the next ones.
 */
import type { Database } from '../../server/postgres/database';
import { COMPANIES } from '../company/companies';
import { day, moment } from '../days';
import { demoId } from '../ids';
import { workerId } from './workers';

const OASIS = demoId('company:oasis');
/**
 * Expects the company's id, not its name. The insert of the types and the applications both go
 * through it, which keeps their ids equal.
 */
const typeId = (company: string, code: string) => demoId(`leave type:${company}:${code}`);

/**
 * The quota becomes the opening balance of each year. Unpaid leave is marked as not paid and so
 * gets no balance at all.
 */
const TYPES = [
  { code: 'AL', name: 'Annual Leave', annual_quota: 30, color: '#10B981', is_encashable: true },
  { code: 'SL', name: 'Sick Leave', annual_quota: 15, color: '#EF4444' },
  { code: 'EL', name: 'Emergency Leave', annual_quota: 3, color: '#F59E0B' },
  { code: 'UL', name: 'Unpaid Leave', annual_quota: 0, color: '#6B7280', is_paid: false },
];

/** `week` counts from the one that begins next Monday; the leave starts on that week's Monday. */
const APPLICATIONS = [
  { by: 'sara', type: 'AL', week: -6, days: 3, status: 'approved', reason: 'Family visit in Amman' },
  { by: 'sara', type: 'AL', week: -3, days: 2, status: 'rejected', reason: 'A long weekend' },
  { by: 'omar', type: 'SL', week: -4, days: 2, status: 'approved', reason: 'Flu' },
  { by: 'bilal', type: 'AL', week: -8, days: 5, status: 'approved', reason: "My brother's wedding" },
  { by: 'farah', type: 'AL', week: -10, days: 4, status: 'approved', reason: 'A holiday in Salalah' },
  { by: 'hana', type: 'SL', week: -7, days: 1, status: 'approved', reason: 'At the dentist' },
  { by: 'reem', type: 'AL', week: 0, days: 5, status: 'pending', reason: 'Five days with my family' },
  { by: 'yusuf', type: 'EL', week: 1, days: 0.5, status: 'pending', reason: 'Appointment at the consulate' },
  { by: 'tariq', type: 'AL', week: 3, days: 4, status: 'pending', reason: 'School holidays' },
];

export async function seedLeave(db: Database) {
  await db.insert(
    'wos_leave_types',
    COMPANIES.flatMap(({ id }) =>
      TYPES.map((type) => ({ ...type, id: typeId(id, type.code), company_id: id })),
    ),
  );
  // Gives each active worker a balance for this year and the next, so that leave asked for in
  // December and taken in January has one to draw on.
  await db.query(
    `insert into wos_leave_balances (company_id, worker_id, leave_type_id, year, opening_balance)
     select w.company_id, w.id, t.id, year, annual_quota
     from wos_workers w join wos_leave_types t using (company_id), generate_series($1::int, $1::int + 1) year
     where w.is_active and is_paid`,
    [Number(day(0).slice(0, 4))],
  );
  // Shifting getUTCDay by 6 makes Monday 0 and Sunday 6, so the result runs from 7 on a Monday to
  // 1 on a Sunday. It is never 0: on a Monday, the next one is a full week away.
  const untilMonday = 7 - ((new Date(day(0)).getUTCDay() + 6) % 7);
  await db.insert(
    'wos_leave_applications',
    APPLICATIONS.map(({ by, type, week, days, status, reason }) => {
      // Days before today, negative when ahead. On a Wednesday untilMonday is 5, so week -6 gives
      // -5 + 42 = 37 days ago, a Monday, and week 0 gives -5, the coming Monday.
      const ago = -untilMonday - week * 7;
      const decided = status !== 'pending';
      // The last day counts as leave, hence the + 1: three days from 37 ago end 35 ago, and half a
      // day rounds up to end on the day it starts. Starting on a Monday, up to five days stay
      // clear of the weekend. Decided requests were made two days before the leave and approved
      // one day before; pending ones were made 1 + week days ago, so week 3 means four. The HR
      // supervisor's own request goes to the managing director, so that nobody decides on their
      // own.
      return {
        id: demoId(`leave:${by}:${week}`),
        company_id: OASIS,
        worker_id: workerId(by),
        leave_type_id: typeId(OASIS, type),
        start_date: day(ago),
        end_date: day(ago - Math.ceil(days) + 1),
        total_days: days,
        is_half_day: days < 1,
        half_day_type: days < 1 ? 'first_half' : null,
        reason,
        status,
        approver_id: decided ? demoId(by === 'hana' ? 'user:layla' : 'user:hana') : null,
        approved_at: status === 'approved' ? moment(ago + 1, '11:00') : null,
        rejection_reason: status === 'rejected' ? 'The sale begins that week' : null,
        created_at: moment(decided ? ago + 2 : 1 + week, '09:00'),
      };
    }),
  );
}

/** Ten days off for each of the added workers, five weeks apart. Every twentieth still waits for the answer to the next one. */
export const GROWING_LEAVE = `
  with hired as (
    select id, row_number() over (order by id) as place from wos_workers
    where company_id = $1 and employee_code like 'TMP-%' and id not in (select worker_id from wos_leave_applications)
    order by id limit $2::int / 10
  )
  insert into wos_leave_applications (company_id, worker_id, leave_type_id, start_date, end_date, total_days, reason, status,
    created_at)
  select $1, id, (select id from wos_leave_types where company_id = $1 order by annual_quota desc, code limit 1), day, day, 1,
    'Family matters',
    case when n = 0 and place % 20 = 0 then 'pending' when (place + n) % 8 = 0 then 'cancelled' else 'approved' end, day - 14
  from hired, generate_series(0, 9) n,
    lateral (select date_trunc('week', current_date)::date + 7 + (place % 5)::int - n * 35 as day) asked`;
