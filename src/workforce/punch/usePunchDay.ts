/*
 * Gathers what a punch needs through three reads that build on one another: the worker of the
 * signed-in user, that worker's day, and the geofence for that day. Each waits until the one
 * before has given its result. The day is asked for again every quarter hour, so a screen left
 * open moves on to the next business day.
 */
import { useEffect, useRef } from 'react';
import { useAuth } from '@/app/signin/useAuth';
import { useRead } from '@/ui/read/useRead';
import { resolutionOf } from '../workers/myWorker';
import { fetchWorkDay, fetchWorkerProfile, type PunchWorker, resolveFence } from './punchReads';
import { useTick } from './useTick';

/**
 * In milliseconds: 15 × 60 × 1000.
 */
const QUARTER_HOUR = 900_000;

/** The worker, and the shift, punches and geofence of the present business day. */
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

  const workDay = useRead({
    question: ['workforce', 'attendance', 'work day', companyId, workerId],
    read: () => fetchWorkDay(companyId, workerId),
    enabled: !!worker,
    onAppReturn: true,
    logAs: 'Error loading punches:',
  });
  const quarter = useTick(QUARTER_HOUR);
  // Starts at the present quarter, so the effect does not repeat the first read on mount. At 10:15
  // the tick differs from the 10:00 kept here, and the day is read again.
  const asked = useRef(quarter);
  const askAgain = workDay.retry;
  useEffect(() => {
    if (asked.current !== quarter) askAgain();
    asked.current = quarter;
  }, [quarter, askAgain]);

  const day = workDay.data?.day ?? '';
  const fence = useRead({
    question: ['workforce', 'fence', companyId, worker, day],
    read: () => resolveFence(companyId, worker as PunchWorker, day),
    enabled: !!worker && !!day,
    logAs: 'resolve_worker_geofence failed:',
  });

  // A failed read goes before a refusal, which comes with a read that succeeded.
  const failure = profile.status === 'failed' ? 'Failed to load worker profile' : profile.data?.refusal;
  return {
    companyId,
    quarter,
    profile,
    worker,
    workerError: companyId && user ? failure : 'User not found',
    workDay,
    fence: fence.data ?? null,
  };
}

export type PunchDay = ReturnType<typeof usePunchDay>;
