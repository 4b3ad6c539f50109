import { supabase } from '@/app/backend/client';
import { isPassing } from '@/app/backend/failures';
import { oneOf } from '@/app/backend/joinedRow';
import { shiftIsoDate, startOfDay, tenantToday } from '@/app/company/tenantClock';
import { getAttendanceEvents } from '../attendance/attendance';
import { findRow, rowsOf } from '../companyRows';
import type { AttendanceEventRecord, Site, WorkerRecord } from '../records';
import { findMyWorkerProfile, SITE, withWorkModes } from '../workers/myWorker';
import type { ResolvedFence } from './fence';
import { type PunchEntry, type PunchType, punchesFrom, type Shift } from './shiftRules';

export type PunchWorker = Pick<
  WorkerRecord,
  'id' | 'work_location_id' | 'work_mode_override' | 'designation' | 'work_location'
>;

const COLUMNS = `id, work_location_id, work_location:work_location_id(${SITE}, location_type)`;

/** The worker profile with this login, else the one that the backend finds by the e-mail address. */
export async function fetchWorkerProfile(
  companyId: string,
  userId: string,
  email: string | null,
): Promise<PunchWorker | null> {
  const row = await withWorkModes((columns) =>
    findRow<PunchWorker>('wos_workers', companyId, {
      columns: `${COLUMNS}, ${columns}`,
      equal: { user_id: userId, is_active: true },
    }),
  );
  if (!row) return findMyWorkerProfile(companyId, userId, email);
  return { ...row, designation: oneOf(row.designation), work_location: oneOf(row.work_location) };
}

export const ownWorkMode = (worker: PunchWorker) =>
  worker.work_mode_override || worker.designation?.work_mode || 'onsite';

/** The day that a punch belongs to now: during a night shift, the day on which it began. Today, where the backend can't tell. */
export async function fetchBusinessDay(companyId: string, workerId: string): Promise<string> {
  const { data, error } = await supabase.rpc('wos_attendance_business_day', {
    p_company_id: companyId,
    p_worker_id: workerId,
  });
  if (isPassing(error)) throw error;
  return typeof data === 'string' ? data : tenantToday();
}

async function rosterJoin<Joined>(companyId: string, workerId: string, day: string, join: string) {
  const query = rowsOf('wos_roster_assignments', companyId, {
    columns: `joined:${join}`,
    equal: { worker_id: workerId, work_date: day, is_off: false },
    order: 'created_at',
    descending: true,
  });
  const { data } = await query.limit(1).maybeSingle<{ joined: Joined | null }>().throwOnError();
  return oneOf<Joined>(data?.joined);
}

/** None where the backend refuses to tell: the punches count all the same. */
const fetchTodayShift = (companyId: string, workerId: string, day: string) =>
  rosterJoin<Shift>(
    companyId,
    workerId,
    day,
    'shift_id(id, name, start_time, end_time, grace_period_minutes)',
  ).catch((error) => {
    if (isPassing(error)) throw error;
    return null;
  });

export const entryOf = (event: AttendanceEventRecord): PunchEntry => ({
  id: event.id,
  type: event.event_type.toUpperCase() as PunchType,
  time: event.event_time,
  isHeld: event.geofence_enforced && !event.is_within_geofence,
});

export type WorkDay = Awaited<ReturnType<typeof fetchWorkDay>>;

/** The present business day with its shift, and all punches since it began, the latest first. */
export async function fetchWorkDay(companyId: string, workerId: string) {
  const day = await fetchBusinessDay(companyId, workerId);
  const [shift, events] = await Promise.all([
    fetchTodayShift(companyId, workerId, day),
    getAttendanceEvents(companyId, { workerId, startDate: startOfDay(shiftIsoDate(day, -1)) }),
  ]);
  const begins = punchesFrom(day, shift, Date.now());
  return { day, shift, punches: events.map(entryOf).filter(({ time }) => Date.parse(time) >= begins) };
}

export async function resolveFence(
  companyId: string,
  worker: PunchWorker,
  day: string,
): Promise<ResolvedFence> {
  const { data } = await supabase
    .rpc('resolve_worker_geofence', { p_company_id: companyId, p_worker_id: worker.id, p_work_date: day })
    .throwOnError();
  const workMode = data?.work_mode || ownWorkMode(worker);
  const rostered =
    workMode === 'hybrid'
      ? await rosterJoin<Site>(companyId, worker.id, day, `work_location_id(${SITE})`).catch(() => null)
      : null;
  return {
    enabled: data?.geofence_enabled === true,
    applies: data?.fence_applies === true,
    ruleRadius: data?.rule_radius_meters == null ? null : Number(data.rule_radius_meters),
    workMode,
    target: rostered ?? worker.work_location ?? null,
  };
}
