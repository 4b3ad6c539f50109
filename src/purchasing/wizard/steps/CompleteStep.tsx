import Ionicons from '@expo/vector-icons/Ionicons';
import { StackActions } from '@react-navigation/native';
import { Text, View } from 'react-native';
import { useAccess } from '@/app/access/access';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { IconFact } from '@/ui/cards/IconFact';
import { Panel } from '@/ui/cards/Panel';
import { Button, Card } from '@/ui/kit';
import { AMBER, RED, shared, TEAL } from '../../looks';
import { FactRows } from '../../pieces';
import { quantityOf } from '../../quantities';
import { acceptedLines, inState, type ReceiveLine, totalsOf } from '../lines';
import type { RunOutcome } from '../receiveRun';
import { NextButton, type StepProps } from './stepPieces';

function headline({ lines, warnings }: RunOutcome) {
  const hasAny = (state: ReceiveLine['receiveState']) => inState(lines, state).length > 0;
  if (!hasAny('success')) return hasAny('unanswered') ? 'Not confirmed yet' : 'Submit failed';
  if (hasAny('failed') || hasAny('unanswered')) return 'Partially submitted';
  return warnings.length ? 'Received with warnings' : null;
}

const LineTrouble = ({ line, color }: { line: ReceiveLine; color: string }) => (
  <View>
    <IconFact icon="alert-circle" color={color}>
      {line.name}
    </IconFact>
    <Text style={shared.detail}>{line.receiveError}</Text>
  </View>
);

/** Shows the last try's outcome, also while the next one runs. */
export function CompleteStep({ wizard: { outcome, grn, submitting, resume } }: StepProps) {
  if (!outcome) return null;
  const { lines, warnings, finalStatus } = outcome;
  const [inStock, failed, unanswered] = [
    inState(lines, 'success'),
    inState(lines, 'failed'),
    inState(lines, 'unanswered'),
  ];
  const { rejected, shortLines } = totalsOf(lines);
  const trouble = headline(outcome);
  return (
    <>
      <Card style={{ alignItems: 'center', gap: 4 }}>
        <Ionicons
          name={trouble ? 'alert-circle' : 'checkmark-circle'}
          size={56}
          color={trouble ? AMBER : TEAL}
        />
        <Text accessibilityRole="header" style={[shared.title, { fontSize: 18 }]}>
          {trouble ?? 'GRN submitted'}
        </Text>
        <Text style={shared.text}>{grn?.grn_number}</Text>
        {finalStatus && (
          <Text
            style={shared.detail}
          >{`Receipt status: ${finalStatus === 'pending_qc' ? 'Pending QC' : finalStatus}`}</Text>
        )}
      </Card>
      {unanswered.length > 0 && (
        <Panel caption="NO ANSWER" color={AMBER}>
          <Text style={shared.detail}>
            These lines may have entered stock. Check the stock, then decide for each.
          </Text>
          {unanswered.map((line) => (
            <View key={line.poItem.id} style={[shared.card, shared.ruled]}>
              <LineTrouble line={line} color={AMBER} />
              <View style={shared.row}>
                <Button
                  variant="secondary"
                  title="In stock"
                  disabled={submitting}
                  style={shared.fill}
                  onPress={() => resume((run) => run.takeAsInStock(line))}
                />
                <Button
                  title="Send again"
                  disabled={submitting}
                  style={shared.fill}
                  onPress={() => resume((run) => run.sendAgain(line))}
                />
              </View>
            </View>
          ))}
        </Panel>
      )}
      <Panel caption="RECEIVED">
        <FactRows
          of={[
            ['Lines received into stock', `${inStock.length} of ${acceptedLines(lines).length}`],
            ['Accepted quantity', quantityOf(inStock, (line) => line.accepted)],
            ['Rejected quantity', rejected, rejected > 0 && RED],
            ['Short-received lines', shortLines, shortLines > 0 && RED],
          ]}
        />
      </Panel>
      {warnings.length > 0 && (
        <Panel caption="RECEIVED WITH WARNINGS" color={AMBER}>
          {[...new Set(warnings)].map((warning) => (
            <IconFact key={warning} icon="warning-outline" color={AMBER}>
              {warning}
            </IconFact>
          ))}
          <Button
            variant="secondary"
            title="Retry these updates"
            loading={submitting}
            onPress={() => resume((run) => run.retryWarnings())}
          />
        </Panel>
      )}
      {failed.length > 0 && (
        <Panel caption="FAILED LINES" color={RED}>
          {failed.map((line) => (
            <LineTrouble key={line.poItem.id} line={line} color={RED} />
          ))}
          <Button
            variant="danger"
            title="Retry failed lines only"
            icon="refresh"
            loading={submitting}
            onPress={() => resume((run) => run.retryFailed())}
          />
          <Text style={shared.detail}>
            Succeeded lines are never re-run — inventory RPCs execute once per line.
          </Text>
        </Panel>
      )}
      <Panel caption="DOWNSTREAM">
        <Text style={shared.detail}>The vendor-bill task for this GRN routes through the work runtime.</Text>
      </Panel>
    </>
  );
}

export function CompleteFooter(_: StepProps) {
  const navigation = useAppNavigation();
  const leave = useLeaveScreen();
  const { canOpen } = useAccess();
  const done = () => (canOpen('Receiving') ? navigation.dispatch(StackActions.popTo('Receiving')) : leave());
  return <NextButton title="DONE" onPress={done} />;
}
