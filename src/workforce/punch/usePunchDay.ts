import { useEffect, useRef } from 'react';
import { tenantToday } from '@/app/company/tenantClock';
import { useAuth } from '@/app/signin/useAuth';
import { useRead } from '@/ui/read/useRead';
import { resolutionOf } from '../workers/myWorker';
import {
  fetchBusinessDay,
  fetchWorkDay,
  fetchWorkerProfile,
  type PunchWorker,
  resolveFence,
} from './punchReads';
import { useTick } from './useTick';

const QUARTER_HOUR = 900_000;

/** The worker, and the shift, punches and fence of the business day that is running. */
export function usePunchDay() {
  const { user, companyId = '' } = useAuth();
  const profile = useRead({
    question: ['workforce', 'punch worker', companyId],
    read: () => resolutionOf(fetchWorkerProfile(companyId, user?.id ?? '', user?.email || null)),
    enabled: !!companyId && !!user,
    logAs: 'Error fetching worker:',
  });
  const worker = profile.data?.worker ?? null;
  const workerId = worker?.id ?? '';

  const businessDay = useRead({
    question: ['workforce', 'business day', companyId, workerId],
    read: () => fetchBusinessDay(companyId, workerId),
    enabled: !!worker,
    onAppReturn: true,
    logAs: 'wos_attendance_business_day failed:',
  });
  const quarter = useTick(QUARTER_HOUR);
  const asked = useRef(quarter);
  const askAgain = businessDay.retry;
  useEffect(() => {
    if (asked.current !== quarter) askAgain();
    asked.current = quarter;
  }, [quarter, askAgain]);

  // A gap in the network at night keeps the day that was known; the calendar serves only where none was.
  const day = businessDay.data ?? tenantToday();
  const enabled = !!worker && (businessDay.status === 'ready' || businessDay.failed);
  const workDay = useRead({
    question: ['workforce', 'attendance', 'work day', companyId, workerId, day],
    read: () => fetchWorkDay(companyId, workerId, day),
    enabled,
    onAppReturn: true,
    logAs: 'Error loading punches:',
  });
  const fence = useRead({
    question: ['workforce', 'fence', companyId, worker, day],
    read: () => resolveFence(companyId, worker as PunchWorker, day),
    enabled,
    logAs: 'resolve_worker_geofence failed:',
  });

  const failure = profile.status === 'failed' ? 'Failed to load worker profile' : profile.data?.refusal;
  return {
    companyId,
    quarter,
    profile,
    worker,
    workerError: companyId && user ? failure : 'User not found',
    day,
    workDay,
    fence: fence.data ?? null,
    retry() {
      for (const read of [businessDay, workDay, fence]) read.retry();
    },
  };
}

export type PunchDay = ReturnType<typeof usePunchDay>;
