/*
 * Draws a run from its execution record: progress first, then a card for each step of the
 * snapshot, with the controls inside the card of the runner's current step. What is typed or
 * photographed is kept here by step key, because the controls are unmounted when the current step
 * moves on. An error stands beside the current step, or above the list when there is none.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { SopExecution } from '@/app/assistant/assistantRecords';
import { ProgressBar } from '@/ui/cards/ProgressBar';
import { onGround } from '@/ui/ink';
import { getProgress, stepState } from '../procedures/stepRules';
import type { Runner } from '../procedures/useSOPRunnerMobile';
import { RunBanner, SyncBanner } from './Banner';
import { CompletionFeedback } from './CompletionFeedback';
import { look } from './runnerStyles';
import { StepCard } from './StepCard';
import { StepControls, type StepInput } from './StepControls';

/** A run under way or completed. */
export function RunView({ execution, runner }: { execution: SopExecution; runner: Runner }) {
  // What was entered, by step: a step that the service refuses later opens again with it.
  const [inputs, setInputs] = useState<Record<string, StepInput>>({});
  // The count names the step in hand, so it is one more than those done. The cap is for the end:
  // with 2 of 2 done it stays at "Step 2 of 2".
  const { done, total, pct } = getProgress(execution);
  // Shown beside the current step, since the top of a long list is out of sight.
  const failure = runner.error && (
    <RunBanner tone="warning" text={runner.error} onPress={runner.clearError} />
  );
  // Steps are compared by identity, so the runner's step must be the very object in this snapshot;
  // an equal copy would get no controls. New input is merged into its step's entry, so a photo
  // keeps the text typed before it.
  return (
    <>
      <View style={look.row}>
        <Text style={[styles.progress, look.fills]}>{`Step ${Math.min(done + 1, total)} of ${total}`}</Text>
        <Text style={styles.progress}>{pct}%</Text>
      </View>
      <ProgressBar percent={pct} color={onGround.accent} track={onGround.veil} />
      <SyncBanner {...runner} />
      {execution.status === 'completed' && (
        <>
          <RunBanner tone="done" text="All required steps completed — recorded with evidence." />
          <CompletionFeedback executionId={execution.id} />
        </>
      )}
      {!runner.step && failure}
      {execution.steps_snapshot.map((step, index) => (
        <StepCard key={step.key} title={`${index + 1}. ${step.title}`} state={stepState(execution, step.key)}>
          {step === runner.step && (
            <>
              {failure}
              <StepControls
                {...runner}
                step={step}
                input={inputs[step.key]}
                onInput={(input) =>
                  setInputs((all) => ({ ...all, [step.key]: { ...all[step.key], ...input } }))
                }
              />
            </>
          )}
        </StepCard>
      ))}
    </>
  );
}

const styles = StyleSheet.create({
  progress: { fontSize: 14, fontWeight: '600', color: onGround.text },
});
