/*
 * Carries a punch from the press of the button to the stored row. The selfie comes first, then
 * position, geofence and work day are fetched together, then up to two questions are asked, and
 * last the row is written and put into the day on screen. A failure leaves the selfie in place for
 * the next press, while a declined question or a stored punch drops it.
 */
import { useRef, useState } from 'react';
import { sameAccount } from '@/app/backend/accountNumber';
import { messageOf } from '@/app/backend/failures';
import { nowIso } from '@/app/backend/nowIso';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useSingleRun } from '@/ui/useSingleRun';
import { STILL_LOADING } from '../workers/myWorker';
import { geofenceStatus, HOLD_TITLE, holdQuestion } from './fence';
import { atWorkSince, fenceAtPress, recordPunch, successMessage, workDayAtPress } from './punching';
import { entryOf } from './punchReads';
import type { PunchType } from './shiftRules';
import type { Whereabouts } from './usePosition';
import type { PunchDay } from './usePunchDay';
import { type Selfie, useSelfie } from './useSelfie';

const stillAtWork = (since: string) =>
  `You punched IN at ${since}, and not OUT since then.\n\nPunch IN again only if you had left and begin anew.`;

/** Makes a punch: takes the selfie, finds the position, asks when it is outside the geofence, and records it. */
export function usePunch(punchDay: PunchDay, whereabouts: Whereabouts) {
  const selfie = useSelfie();
  const [submitting, setSubmitting] = useState(false);
  /** The day's data as it is now: it can be read anew while the camera is open. */
  const latest = useRef(punchDay);
  latest.current = punchDay;

  /** Records the punch and tells how it went, unless another user has signed in meanwhile. */
  async function send(type: PunchType, photo: Selfie, same: () => boolean) {
    // Taken first, since the questions below may be answered hours later.
    const time = nowIso();
    // Read from the ref and not from the closure, which still holds the day as it was before the
    // camera opened.
    const { companyId, worker, profile, workerError, fence: known, workDay } = latest.current;
    if (!workerError && profile.status === 'loading') return showAlert('Error', STILL_LOADING);
    if (!worker) return showAlert('Error', workerError || 'Worker profile not found. Please contact HR.');
    // A fence that is already known is used as it is. If one of the three fails, the whole punch
    // fails before anything is written.
    const [chosen, fence, now] = await Promise.all([
      whereabouts.fixForPunch(),
      known ?? fenceAtPress(companyId, worker),
      workDayAtPress(companyId, worker),
    ]);
    if (!same()) return;
    if (now) workDay.change(() => now);
    if (!chosen) return showAlert('Location Required', 'Please enable location services to punch in/out.');
    // Stays falsy for OUT or when no work day came back, and the question is then skipped.
    const since = type === 'IN' && now && atWorkSince(now);
    if (since && !(await confirm('Still at Work', stillAtWork(since), 'Record punch'))) return selfie.drop();
    // A fix that is not current counts as no position for the geofence, though the same fix is
    // still recorded with the punch.
    const status = fence && geofenceStatus(fence, chosen.isCurrent ? chosen.fix : null);
    if (status?.serverHold && !(await confirm(HOLD_TITLE, holdQuestion(status), 'Record punch')))
      return selfie.drop();

    const stored = await recordPunch({ ...photo, companyId, worker, type, time, fix: chosen.fix, status });
    if (!same()) return;
    selfie.drop();
    // The day may have been read again during the write and may already list this punch. Filtering
    // by the photo's id, which is the punch's id, keeps it from showing twice.
    latest.current.workDay.change((shown) => ({
      ...shown,
      punches: [entryOf(stored), ...shown.punches.filter(({ id }) => id !== photo.id)],
    }));
    showAlert('Success!', successMessage(stored));
  }

  const [submitPunch, locked] = useSingleRun(async (type: PunchType) => {
    const photo = await selfie.take(type);
    if (!photo) return;
    setSubmitting(true);
    // Fixed before the first wait of `send`, so that each later check compares with the user who
    // took the selfie.
    const same = sameAccount();
    await send(type, photo, same).catch(
      (error) => same() && tellFailure(error, 'Error', messageOf(error, 'Failed to submit punch')),
    );
    setSubmitting(false);
    // Runs after a failure or a declined question too, so the attendance shown follows what is
    // stored.
    void readAgain(['workforce', 'attendance']);
  });

  return { submitPunch, locked, submitting, camera: selfie.camera };
}
