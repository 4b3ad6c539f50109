/*
 * Joins the builder, the action that adds to the cart and the component of the current step. The
 * builder decides which step is shown; title, counter and way back follow from it. Builder and
 * item are held here, above the steps, so the draft survives when one step replaces another.
 */
import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { Loading } from '@/ui/notices/Notice';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';
import { FloatingScreen, type ScreenFrame } from '@/ui/screen/FloatingScreen';
import { ChoiceStep } from './ChoiceStep';
import type { Kind } from './customDraft';
import { STEP_TITLES, STEPS } from './customSteps';
import { DetailsStep } from './DetailsStep';
import { QuickAddDialog } from './QuickAddDialog';
import { RecentStep } from './RecentStep';
import { type AddCustomItem, useAddCustomItem } from './useAddCustomItem';
import { type CustomBuilder, useCustomBuilder } from './useCustomBuilder';

/** Builds an item that is not in the catalogue, step by step, and puts it into the cart. */
export function CustomProductScreen() {
  const builder = useCustomBuilder();
  const item = useAddCustomItem(builder);
  // The kind that is getting a new entry, or null while the dialog is closed.
  const [adding, setAdding] = useState<Kind | null>(null);
  const { step, back, loading } = builder;
  // The first step has index 0 and shows no counter. If `STEPS` held seven, the third would read
  // "2/6".
  const number = STEPS.indexOf(step);
  // Comes after the hooks, as React needs the same hooks to run on each render.
  if (loading)
    return (
      <NoticeScreen title={STEP_TITLES[step]} onBack={back}>
        <Loading label="Loading..." />
      </NoticeScreen>
    );
  return (
    <>
      <FloatingScreen
        title={STEP_TITLES[step]}
        onBack={back}
        actions={number > 0 && <Text style={styles.counter}>{`${number}/${STEPS.length - 1}`}</Text>}
      >
        {(frame) => <StepContent builder={builder} item={item} frame={frame} onAddNew={setAdding} />}
      </FloatingScreen>
      {adding && <QuickAddDialog kind={adding} builder={builder} onClose={() => setAdding(null)} />}
    </>
  );
}

interface StepContentProps {
  builder: CustomBuilder;
  item: AddCustomItem;
  frame: ScreenFrame;
  onAddNew: (kind: Kind) => void;
}

/**
 * With 'recent' and 'details' ruled out, the step is a kind. The key mounts a new `ChoiceStep` for
 * each one, so its search text and scroll position don't carry over.
 */
function StepContent({ builder, item, frame, onAddNew }: StepContentProps) {
  const { step } = builder;
  if (step === 'recent') return <RecentStep builder={builder} frame={frame} />;
  if (step === 'details') return <DetailsStep builder={builder} item={item} frame={frame} />;
  return (
    <ChoiceStep key={step} kind={step} builder={builder} frame={frame} onAddNew={() => onAddNew(step)} />
  );
}

const styles = StyleSheet.create({
  counter: { fontSize: 14, fontWeight: '600', color: 'rgba(255,255,255,0.85)' },
});
