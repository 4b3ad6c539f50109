import { useRef, useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { tenantToday } from '@/app/company/tenantClock';
import { useAuth } from '@/app/signin/useAuth';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { useSingleRun } from '@/ui/useSingleRun';
import { STILL_LOADING } from '../workers/myWorker';
import { geofenceStatus, HOLD_TITLE, holdQuestion } from './fence';
import { fenceAtPress, recordPunch, successMessage } from './punching';
import { entryOf } from './punchReads';
import type { PunchType } from './shiftRules';
import { finishPunch, idForPress } from './unfinishedPunch';
import type { Whereabouts } from './usePosition';
import type { PunchDay } from './usePunchDay';
import { useSelfie } from './useSelfie';

/** One punch, from the press over the selfie and the question about the fence to the stored row. */
export function usePunch(punchDay: PunchDay, whereabouts: Whereabouts) {
  const { user } = useAuth();
  const selfie = useSelfie();
  const [submitting, setSubmitting] = useState(false);
  /** Answers arrive while the camera is open. */
  const latest = useRef(punchDay);
  latest.current = punchDay;

  async function send(id: string, type: PunchType, photo: string) {
    const { companyId, worker, profile, workerError, fence: known } = latest.current;
    if (!workerError && profile.status === 'loading') return showAlert('Error', STILL_LOADING);
    if (!worker) return showAlert('Error', workerError || 'Worker profile not found. Please contact HR.');
    const [chosen, fence] = await Promise.all([
      whereabouts.fixForPunch(),
      known ?? fenceAtPress(companyId, worker),
    ]);
    if (!chosen) return showAlert('Location Required', 'Please enable location services to punch in/out.');
    const status = fence && geofenceStatus(fence, chosen.isCurrent ? chosen.fix : null);
    if (status?.serverHold && !(await confirm(HOLD_TITLE, holdQuestion(status), 'Record punch')))
      return selfie.drop();

    const stored = await recordPunch({ id, companyId, worker, type, fix: chosen.fix, status, selfie: photo });
    await finishPunch();
    selfie.drop();
    latest.current.workDay.change((day) => ({
      ...day,
      punches: [entryOf(stored), ...day.punches.filter((punch) => punch.id !== id)],
    }));
    showAlert('Success!', successMessage(stored));
  }

  const [submitPunch, locked] = useSingleRun(async (type: PunchType) => {
    const { day = tenantToday(), punches = [] } = punchDay.workDay.data ?? {};
    const id = await idForPress({ userId: user?.id ?? '', type, day }, punches);
    const photo = await selfie.take(id);
    if (!photo) return;
    setSubmitting(true);
    await send(id, type, photo).catch((error) =>
      showAlert('Error', messageOf(error, 'Failed to submit punch')),
    );
    setSubmitting(false);
    void readAgain(['workforce', 'attendance']);
  });

  return { submitPunch, locked, submitting, camera: selfie.camera };
}
