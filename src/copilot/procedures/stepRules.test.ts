/*
 * Checks the step rules against one small run: which updates are refused before sending, how
 * progress is counted, and which step is offered next. The tables vary one input at a time and
 * build their variants by spreading `run`, which itself is never changed.
 */
import type { SopExecution } from '@/app/assistant/assistantRecords';
import { currentStep, getProgress, nextPendingStep, preflightAdvance, type StepStatus } from './stepRules';

/**
 * The optional first step is already skipped, so it counts as handled, while both required steps
 * are still open.
 */
const run: SopExecution = {
  id: 'run',
  status: 'in_progress',
  steps_snapshot: [
    { key: 'extra', title: '', evidence: 'photo' },
    { key: 'note', title: '', evidence: 'note', required: true },
    { key: 'photo', title: '', evidence: 'photo', required: true },
  ],
  step_states: { extra: { status: 'skipped' } },
};

// The third column serves as both the note and the photo, so a blank one fails whichever the step
// needs. Two spaces are trimmed to nothing.
test.each<[string, StepStatus, string, string | null]>([
  ['other', 'done', 'x', 'unknown_step'],
  ['note', 'skipped', 'x', 'required_step_cannot_be_skipped'],
  ['note', 'done', '  ', 'evidence_value_required'],
  ['photo', 'done', '', 'evidence_photo_required'],
  ['extra', 'done', '', null],
])('%s, %s with %p: %s', (key, status, given, error) => {
  expect(preflightAdvance(run, key, status, given, given)).toEqual(
    error ? { ok: false, error } : { ok: true },
  );
});

test('a skipped step moves the bar', () => {
  // One of three steps is handled, and 33.3 is rounded to 33. The skipped step raises `done` but
  // not `requiredDone`.
  expect(getProgress(run)).toEqual({ done: 1, total: 3, requiredDone: 0, requiredTotal: 2, pct: 33 });
  expect(nextPendingStep(run)?.key).toBe('note');
  expect(getProgress({ ...run, steps_snapshot: [] }).pct).toBe(0);
});

// The last two rows differ only in waiting: with both required steps done, the optional `last` is
// offered only when nothing is queued.
test.each<[boolean, SopExecution['step_states'], string | undefined]>([
  [false, {}, 'photo'],
  [true, {}, 'photo'],
  [false, { photo: { status: 'done' } }, 'last'],
  [true, { photo: { status: 'done' } }, undefined],
])('with steps that wait on the phone (%s) and %j the next one is %s', (isWaiting, states, next) => {
  const steps_snapshot = [...run.steps_snapshot, { key: 'last', title: '' }];
  const step_states: typeof states = { ...run.step_states, note: { status: 'done' }, ...states };
  expect(currentStep({ ...run, steps_snapshot, step_states }, isWaiting)?.key).toBe(next);
});
