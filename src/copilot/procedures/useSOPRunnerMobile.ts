import { useRef, useState } from 'react';
import { getSOPByKey, startSOP } from '@/app/assistant/assistant';
import type { SopExecution } from '@/app/assistant/assistantRecords';
import { CopilotHttpError, isOfflineError } from '@/app/assistant/assistantRequest';
import { NoAnswer } from '@/app/backend/commit/errors';
import { messageOf } from '@/app/backend/failures';
import type { GuideParams } from '@/app/navigation/openInApp';
import { readAgain } from '@/ui/read/readAgain';
import { useRead } from '@/ui/read/useRead';
import { useDebounced } from '@/ui/useDebounced';
import { useSingleRun } from '@/ui/useSingleRun';
import { recordStep } from './recordStep';
import { replaySteps } from './replay';
import { pendingCount, projectExecution } from './stepQueue';
import { advanceErrorLabel, currentStep, getProgress, preflightAdvance, type StepStatus } from './stepRules';
import { useWaitingSteps } from './useWaitingSteps';

const DOUBLE_TAP = 600;

export type Runner = ReturnType<typeof useSOPRunnerMobile>;

/** One run of a guided procedure for one subject, with or without a network. */
export function useSOPRunnerMobile({ companyId, ...subject }: GuideParams & { companyId: string }) {
  const sop = useRead({
    question: ['sop', companyId, subject.sopKey],
    read: () => getSOPByKey(companyId, subject.sopKey),
  });
  /** The latest state of each run that the service has answered; also from queued steps, which may be of other runs. */
  const [known, setKnown] = useState<Record<string, SopExecution>>({});
  const runId = useRef<string>(undefined);
  const [error, setError] = useState<string | null>(null);
  const [denied, setDenied] = useState(false);
  const [notApplicable, setNotApplicable] = useState(false);

  /** Keeps the newer of two answers: the one with more steps done, since steps are never undone. */
  const learn = (told: SopExecution) =>
    setKnown((all) => {
      const held = all[told.id];
      return { ...all, [told.id]: held && getProgress(held).done > getProgress(told).done ? held : told };
    });

  const { waiting, syncState, dismissRejected } = useWaitingSteps(async (executionId, reply) => {
    if (reply.execution) learn(reply.execution);
    // After a refused step the run is read again with `startSOP`. Not when it has ended, where that would begin a new one.
    if (reply.ok || executionId !== runId.current || reply.error === 'not_in_progress') return;
    const fresh = await startSOP(subject).catch(() => null);
    if (fresh?.ok && fresh.execution) follow(fresh.execution);
  });

  function follow(told: SopExecution) {
    runId.current = told.id;
    learn(told);
    void readAgain(['me', 'mission']);
  }

  function show(failure: unknown) {
    if (!(failure instanceof CopilotHttpError)) return setError(messageOf(failure));
    if (failure.code !== 'skill_denied') return setError(advanceErrorLabel(failure.code));
    setDenied(true);
    setError('Your role is not enabled for guided execution yet. Ask an administrator to grant it.');
  }

  const [start, starting] = useSingleRun(async () => {
    setError(null);
    setNotApplicable(false);
    try {
      const reply = await startSOP(subject);
      if (reply.ok && reply.execution) {
        follow(reply.execution);
        void replaySteps();
      } else if (reply.error === 'not_applicable') {
        setNotApplicable(true);
        setError("This task isn't assigned to your job — ask your manager.");
      } else setError(advanceErrorLabel(reply.error || 'sop_not_found'));
    } catch (failure) {
      show(isOfflineError(failure) ? new NoAnswer(failure) : failure);
    }
  });

  const current = runId.current ? known[runId.current] : undefined;
  const execution = current ? projectExecution(current, waiting) : null;
  const waitingSteps = pendingCount(waiting, execution?.id);
  const step = execution && currentStep(execution, waitingSteps > 0);
  /** False for a moment after a step is done: the next step's buttons appear in the same place, and a double tap would press them. */
  const isSettled = useDebounced(step?.key, DOUBLE_TAP) === step?.key;

  const [advance, advancing] = useSingleRun(
    async (stepKey: string, stepStatus: StepStatus, value?: string, evidenceLocalUri?: string) => {
      if (!execution) return;
      const check = preflightAdvance(execution, stepKey, stepStatus, value, evidenceLocalUri);
      setError(check.ok ? null : advanceErrorLabel(check.error));
      if (!check.ok) return;
      try {
        const after = await recordStep({
          executionId: execution.id,
          stepKey,
          stepStatus,
          value,
          evidenceLocalUri,
        });
        if (after) follow(after);
      } catch (failure) {
        show(failure);
      }
    },
  );

  return {
    sop,
    execution,
    step,
    isSettled,
    starting,
    advancing,
    error,
    denied,
    notApplicable,
    syncState,
    pendingCount: waitingSteps,
    rejected: waiting.rejected,
    start,
    advance,
    syncNow: replaySteps,
    dismissRejected,
    clearError: () => setError(null),
  };
}
