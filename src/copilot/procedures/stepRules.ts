import type { SopExecution, SopStepState } from '@/app/assistant/assistantRecords';

export type StepStatus = 'done' | 'skipped';

export const stepState = ({ step_states: states }: SopExecution, key: string): SopStepState =>
  (Object.hasOwn(states, key) && states[key]) || { status: 'pending' };

const isStepHandled = (execution: SopExecution, key: string) =>
  stepState(execution, key).status !== 'pending';

export const nextPendingStep = (execution: SopExecution) =>
  execution.steps_snapshot.find(({ key }) => !isStepHandled(execution, key)) ?? null;

/**
 * The step to do next, or null. While steps are queued, none is offered once all required ones are done: as soon as those arrive
 * the service may end the run, and would refuse a further one.
 */
export function currentStep(execution: SopExecution, isWaiting: boolean) {
  const { requiredDone, requiredTotal } = getProgress(execution);
  if (execution.status !== 'in_progress' || (isWaiting && requiredDone === requiredTotal)) return null;
  return nextPendingStep(execution);
}

export const needsText = ({ evidence }: { evidence?: string | null }) =>
  evidence === 'note' || evidence === 'value';

/** The numbers of the progress bar. A skipped step counts as done, but not as a required one done. */
export function getProgress(execution: SopExecution) {
  const steps = execution.steps_snapshot;
  const required = steps.filter((step) => step.required);
  const done = steps.filter(({ key }) => isStepHandled(execution, key)).length;
  return {
    done,
    total: steps.length,
    requiredDone: required.filter(({ key }) => stepState(execution, key).status === 'done').length,
    requiredTotal: required.length,
    pct: steps.length ? Math.round((done * 100) / steps.length) : 0,
  };
}

/** Whether every required step would be done once this one has that status. */
export const wouldComplete = (execution: SopExecution, key: string, status: StepStatus) =>
  execution.steps_snapshot.every(
    (step) =>
      !step.required || (step.key === key ? status : stepState(execution, step.key).status) === 'done',
  );

/** Checks a step by the service's own rules, before it is sent or queued. */
export function preflightAdvance(
  execution: SopExecution,
  key: string,
  status: StepStatus,
  value?: string,
  photoUri?: string,
): { ok: true } | { ok: false; error: string } {
  const no = (error: string) => ({ ok: false, error }) as const;
  const step = execution.steps_snapshot.find((candidate) => candidate.key === key);
  if (execution.status !== 'in_progress') return no('not_in_progress');
  if (!step) return no('unknown_step');
  if (status === 'skipped') return step.required ? no('required_step_cannot_be_skipped') : { ok: true };
  if (needsText(step) && !value?.trim()) return no('evidence_value_required');
  if (step.evidence === 'photo' && step.required && !photoUri?.trim()) return no('evidence_photo_required');
  return { ok: true };
}

const LABELS = new Map([
  ['required_step_cannot_be_skipped', 'This step is required and cannot be skipped.'],
  ['evidence_value_required', 'Enter the required note or value before completing this step.'],
  ['evidence_photo_required', 'A photo is required for this step.'],
  ['unknown_step', 'This step is not part of the checklist.'],
  ['not_in_progress', 'This checklist is no longer active.'],
  ['not_assignee', 'This checklist is assigned to someone else.'],
  ['not_found', 'Checklist not found.'],
  ['sop_not_found', 'No published SOP found for this task.'],
]);

export const advanceErrorLabel = (code: string) => LABELS.get(code) ?? `Could not update the step (${code}).`;
