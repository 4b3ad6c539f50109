/*
 * Renders the last step of the receiving wizard: the result of a submission, its figures and the
 * lines that failed. Everything is derived from the wizard's `lines` and `grn` on each render,
 * with no state kept here, so a retry shows up as soon as the wizard changes those lines.
 * `headline` turns the numbers of succeeded and failed lines into the title, and the same value
 * picks the icon and its colour. The footer leaves the wizard.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StackActions } from '@react-navigation/native';
import { Text, View } from 'react-native';
import { useAppNavigation } from '@/app/navigation/navigation';
import { cardStyles } from '@/ui/cards/cardStyles';
import { IconFact } from '@/ui/cards/IconFact';
import { DEEP_AMBER, DEEP_RED, TEAL } from '@/ui/cards/inks';
import { Panel } from '@/ui/cards/Panel';
import { Button, Card } from '@/ui/kit';
import { FactRows } from '../../facts';
import { quantityOf } from '../../quantities';
import { acceptedLines, inState, type ReceiveLine, totalsOf } from '../lines';
import { NextButton, type StepProps } from './stepPieces';

/**
 * Null stands for full success. With 2 lines in stock and 1 failed the answer is 'Partially
 * submitted', with 2 and 0 it is null.
 */
function headline(inStock: number, failed: number) {
  // Tested first, so a submission that brought nothing into stock counts as failed even when no
  // line carries the failed state.
  if (!inStock) return 'Submit failed';
  return failed ? 'Partially submitted' : null;
}

/**
 * Pairs the line's name with its own `receiveError`, since lines of one receipt can be refused for
 * different reasons.
 */
const LineTrouble = ({ line, color }: { line: ReceiveLine; color: string }) => (
  <View>
    <IconFact icon="alert-circle" color={color}>
      {line.name}
    </IconFact>
    <Text style={cardStyles.detail}>{line.receiveError}</Text>
  </View>
);

/** Shows what the last submission came to, also while the next one runs. */
export function CompleteStep({ wizard: { lines, grn, submitting, retry } }: StepProps) {
  // A line in neither state is in neither list, so the two lengths need not add up to the number
  // of accepted lines shown as the total.
  const [inStock, failed] = [inState(lines, 'success'), inState(lines, 'failed')];
  // These two figures cover all lines, whereas the accepted quantity below is summed over
  // `inStock` alone and so leaves out failed lines.
  const { rejected, shortLines } = totalsOf(lines);
  const trouble = headline(inStock.length, failed.length);
  return (
    <>
      <Card style={{ alignItems: 'center', gap: 4 }}>
        <Ionicons
          name={trouble ? 'alert-circle' : 'checkmark-circle'}
          size={56}
          color={trouble ? DEEP_AMBER : TEAL}
        />
        <Text accessibilityRole="header" style={[cardStyles.title, { fontSize: 18 }]}>
          {trouble ?? 'GRN submitted'}
        </Text>
        <Text style={cardStyles.text}>{grn?.grn_number}</Text>
        <Text
          style={cardStyles.detail}
        >{`Receipt status: ${grn?.status === 'pending_qc' ? 'Pending QC' : grn?.status}`}</Text>
      </Card>
      <Panel caption="RECEIVED">
        <FactRows
          of={[
            ['Lines received into stock', `${inStock.length} of ${acceptedLines(lines).length}`],
            ['Accepted quantity', quantityOf(inStock, (line) => line.accepted)],
            ['Rejected quantity', rejected, rejected > 0 && DEEP_RED],
            ['Short-received lines', shortLines, shortLines > 0 && DEEP_RED],
          ]}
        />
      </Panel>
      {failed.length > 0 && (
        <Panel caption="FAILED LINES" color={DEEP_RED}>
          {failed.map((line) => (
            <LineTrouble key={line.poItem.id} line={line} color={DEEP_RED} />
          ))}
          <Button
            variant="danger"
            title="Retry failed lines only"
            icon="refresh"
            loading={submitting}
            onPress={retry}
          />
          <Text style={cardStyles.detail}>
            Succeeded lines are never re-run — inventory RPCs execute once per line.
          </Text>
        </Panel>
      )}
      <Panel caption="DOWNSTREAM">
        <Text style={cardStyles.detail}>
          The vendor-bill task for this GRN routes through the work runtime.
        </Text>
      </Panel>
    </>
  );
}

export function CompleteFooter(_: StepProps) {
  const navigation = useAppNavigation();
  // `popTo` goes back to the 'Receiving' screen and drops the wizard above it, so going back from
  // there does not reopen a finished receipt.
  return <NextButton title="DONE" onPress={() => navigation.dispatch(StackActions.popTo('Receiving'))} />;
}
