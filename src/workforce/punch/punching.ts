import { commitRecord } from '@/app/backend/commit/commitRecord';
import { insert } from '@/app/backend/commit/writes';
import { messageOf } from '@/app/backend/failures';
import { S3_FOLDERS, uploadImageToS3 } from '@/app/backend/files/uploads';
import { withTimeout } from '@/app/backend/requests';
import { tenantToday } from '@/app/company/tenantClock';
import { formatPattern } from '@/ui/time/datePattern';
import type { AttendanceEventRecord } from '../records';
import type { GeofenceStatus, PositionFix, ResolvedFence } from './fence';
import {
  entryOf,
  fetchBusinessDay,
  fetchWorkDay,
  ownWorkMode,
  type PunchWorker,
  resolveFence,
  type WorkDay,
} from './punchReads';
import type { PunchType } from './shiftRules';

const PRESS_LIMIT = 8_000;
const SELFIE_LIMIT = 10_000;

/** Reads the geofence at the press, when the screen hasn't got it yet. Null without an answer: the punch goes on without it. */
export async function fenceAtPress(companyId: string, worker: PunchWorker): Promise<ResolvedFence | null> {
  const resolving = fetchBusinessDay(companyId, worker.id)
    .catch(tenantToday)
    .then((day) => resolveFence(companyId, worker, day));
  return withTimeout(resolving, PRESS_LIMIT).catch((error) => {
    console.warn('resolve_worker_geofence failed:', messageOf(error));
    return null;
  });
}

/** Reads the day's punches at the press, since those on the screen may be out of date. Null when there is no answer. */
export const workDayAtPress = (companyId: string, { id }: PunchWorker) =>
  withTimeout(fetchWorkDay(companyId, id), PRESS_LIMIT).catch(() => null);

/**
 * When the worker punched "IN" on an earlier day without an "OUT" since, or null. Another "IN" then needs a question first. Not on a break:
 * it ends with an "IN" as well.
 */
export function atWorkSince({ day, punches }: WorkDay): string | null {
  if (punches[0]?.type === 'BREAK_START') return null;
  const last = punches.find(({ type }) => type === 'IN' || type === 'OUT');
  return last?.type === 'IN' && day < tenantToday() ? formatPattern(last.time, 'HH:mm') : null;
}

interface Punch {
  /** The selfie's id. */
  id: string;
  companyId: string;
  worker: PunchWorker;
  type: PunchType;
  /** When it was pressed. */
  time: string;
  fix: PositionFix;
  /** Worked out from `fix`. */
  status: GeofenceStatus | null;
  selfie: string;
}

async function uploadSelfie({ selfie, worker, type }: Punch): Promise<string | undefined> {
  const upload = uploadImageToS3(selfie, S3_FOLDERS.ATTENDANCE, `punch-${worker.id}-${type}`);
  const result = await withTimeout(upload, SELFIE_LIMIT, 'upload').catch((error) => ({
    success: false as const,
    error,
  }));
  if (result.success) return result.url;
  console.warn('Failed to upload punch photo:', result.error);
}

/** Uploads the selfie and records the punch with the time of the press. Answers the stored row. */
export async function recordPunch(punch: Punch): Promise<AttendanceEventRecord> {
  const { id, companyId, worker, type, time, fix, status } = punch;
  const row: AttendanceEventRecord = {
    id,
    company_id: companyId,
    worker_id: worker.id,
    event_type: type.toLowerCase(),
    event_time: time,
    latitude: fix.latitude,
    longitude: fix.longitude,
    location_accuracy_meters: fix.accuracy,
    photo_url: await uploadSelfie(punch),
    source: 'mobile_gps',
    work_mode_applied: status?.workMode || ownWorkMode(worker),
    geofence_enforced: status?.enforced ?? false,
    geofence_distance_meters: status?.distance ?? null,
    is_within_geofence: status?.within ?? null,
    work_location_id: status?.target?.id ?? worker.work_location?.id ?? null,
  };
  const table = 'wos_attendance_events';
  const entered = { id, event_type: row.event_type };
  return (
    await commitRecord<AttendanceEventRecord>({ table, entered, subject: ['event_type'] }, [
      insert(table, row),
    ])
  ).row;
}

const DONE: Record<PunchType, string> = {
  IN: 'punched IN',
  OUT: 'punched OUT',
  BREAK_START: 'started your break',
  BREAK_END: 'ended your break',
};

export function successMessage(stored: AttendanceEventRecord): string {
  const { type, time, isHeld } = entryOf(stored);
  const hold = isHeld ? ' — outside the geofence, it counts once a supervisor approves it' : '';
  return `You've ${DONE[type]} at ${formatPattern(time, 'HH:mm')}${hold}`;
}
