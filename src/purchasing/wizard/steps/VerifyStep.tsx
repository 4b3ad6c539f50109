/*
 * Divides each counted quantity into accepted and rejected pieces and sums up the differences.
 * Lines that can be received here are parted by their count: those above 0 get a `Split` with a
 * counter, while those at 0 are merely listed. Edits go through `wizard.edit` and return as new
 * lines, and the footer saves the result.
 */
import { memo } from 'react';
import { Text, View } from 'react-native';
import { cardStyles } from '@/ui/cards/cardStyles';
import { IconFact } from '@/ui/cards/IconFact';
import { DEEP_RED } from '@/ui/cards/inks';
import { Panel } from '@/ui/cards/Panel';
import { TextField } from '@/ui/fields/TextField';
import { dotted } from '@/ui/words';
import { FactRows } from '../../facts';
import { type ReceiveLine, receivableHere, rejectedOf, totalsOf, withAccepted } from '../lines';
import { Counter, Hint, type LineProps, NextButton, type StepProps } from './stepPieces';

export function VerifyStep({ wizard }: StepProps) {
  const { edit, numbers, saving } = wizard;
  // Filtered before anything else, so the lists and the summary below speak of the same lines.
  const lines = receivableHere(wizard.lines);
  // A line without a count has nothing to split, so it appears under "NOT COUNTED" and not with a
  // counter at 0.
  const counted = lines.filter((line) => line.received > 0);
  const uncounted = lines.filter((line) => !line.received);
  // Uncounted lines are part of these totals as well, not just the ones with a `Split`.
  const { shortLines, rejected } = totalsOf(lines);
  return (
    <>
      <Hint>Split each counted quantity into accepted vs rejected</Hint>
      {counted.map((line) => (
        <Split key={line.poItem.id} line={line} edit={edit} hold={numbers.hold} saving={saving} />
      ))}
      {uncounted.length > 0 && (
        <Panel caption="NOT COUNTED">
          {uncounted.map(({ poItem, name }) => (
            <Text
              key={poItem.id}
              style={cardStyles.detail}
            >{`${name} — 0 received; will not be received in this receipt`}</Text>
          ))}
        </Panel>
      )}
      <Panel caption="DISCREPANCY SUMMARY">
        <FactRows
          of={[
            ['Counted lines', counted.length],
            ['Short-received lines', shortLines, shortLines > 0 && DEEP_RED],
            ['Rejected quantity', rejected, rejected > 0 && DEEP_RED],
          ]}
        />
      </Panel>
    </>
  );
}

/**
 * `memo` keeps an edit of one line from drawing the others. A change of `saving` does draw them
 * all, which gives `change` its current value.
 */
const Split = memo(function Split({ line, edit, hold, saving }: LineProps & { saving: boolean }) {
  // Ignores changes while the counts are being saved, since they would be missing from what is saved.
  const change = (next: (held: ReceiveLine) => ReceiveLine) => !saving && edit(line, next);
  // The rejected quantity isn't entered but follows from the other two: 10 received and 9 accepted
  // leave 1 rejected. The reason field exists only while that is above 0. Typing in it copies the
  // held line and replaces the reason alone, so the counts stay as they are.
  return (
    <Panel>
      <View>
        <Text style={cardStyles.title}>{line.name}</Text>
        <Text style={cardStyles.detail}>
          {dotted(line.sku, `Received ${line.received} ${line.unit ?? ''}`)}
        </Text>
      </View>
      <View style={cardStyles.row}>
        <Text style={[cardStyles.text, cardStyles.fill]}>Accepted</Text>
        <Counter
          name={`Accepted of ${line.name}`}
          value={line.accepted}
          hold={hold}
          onChange={(quantity) => change((held) => withAccepted(held, quantity))}
        />
      </View>
      {rejectedOf(line) > 0 && (
        <>
          <IconFact icon="close-circle" color={DEEP_RED}>{`Rejected: ${rejectedOf(line)}`}</IconFact>
          <TextField
            accessibilityLabel={`Rejection reason for ${line.name}`}
            placeholder="Rejection reason (required)"
            value={line.rejectionReason}
            onChangeText={(rejectionReason) => change((held) => ({ ...held, rejectionReason }))}
          />
        </>
      )}
    </Panel>
  );
});

/**
 * A number that can't be read blocks saving, because its line would otherwise be saved with the 0
 * that `Counter` puts in its place. The arrow function calls `save` without arguments.
 */
export const VerifyFooter = ({ wizard: { numbers, saving, save } }: StepProps) => (
  <NextButton
    title="CONTINUE TO EVIDENCE"
    disabled={numbers.unreadable}
    busy={saving}
    onPress={() => save()}
  />
);
