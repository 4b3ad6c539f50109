/*
 * Draws the counting step: a panel for each line with its received quantity, and a footer with the
 * totals and the button that goes on. A new count travels from `Counter` through `Count` to
 * `wizard.edit`, and the changed lines come back as props for both the step and the footer.
 * Neither keeps a count of its own.
 */
import { memo } from 'react';
import { Text, View } from 'react-native';
import { cardStyles } from '@/ui/cards/cardStyles';
import { IconFact } from '@/ui/cards/IconFact';
import { DEEP_AMBER, SLATE, TEAL } from '@/ui/cards/inks';
import { Panel } from '@/ui/cards/Panel';
import { Button } from '@/ui/kit';
import { leftOver } from '../../quantities';
import { totalsOf, withReceived } from '../lines';
import { Counter, Hint, type LineProps, NextButton, type StepProps } from './stepPieces';

/**
 * `edit` and `hold` are handed on as they are. Wrapping either in an arrow function here would
 * give each `Line` a new prop on every draw and defeat its `memo`.
 */
export const ScanStep = ({ wizard }: StepProps) => (
  <>
    <Hint>Scan & verify each item</Hint>
    <Panel>
      <IconFact icon="barcode-outline" color={SLATE}>
        Scan Barcode
      </IconFact>
      <Text style={[cardStyles.detail, { color: DEEP_AMBER }]}>
        Scanner can't return a scan to this flow in this build — count with the steppers below.
      </Text>
    </Panel>
    {wizard.lines.map((line) => (
      <Line key={line.poItem.id} line={line} edit={wizard.edit} hold={wizard.numbers.hold} />
    ))}
  </>
);

/**
 * `memo` compares the props by identity, so a line is skipped as long as its `line` object is the
 * same one. An edit must therefore leave the objects of the other lines untouched.
 */
const Line = memo(function Line(props: LineProps) {
  // A line with a `deniedReason` shows that reason in place of the counter, so it can't be counted
  // here.
  const { name, sku, deniedReason } = props.line;
  return (
    <Panel>
      <View>
        <Text style={cardStyles.title}>{name}</Text>
        {!!sku && <Text style={cardStyles.detail}>{`SKU: ${sku}`}</Text>}
      </View>
      {deniedReason ? (
        <IconFact icon="lock-closed-outline" color={DEEP_AMBER}>
          {deniedReason}
        </IconFact>
      ) : (
        <Count {...props} />
      )}
    </Panel>
  );
});

function Count({ line, edit, hold }: LineProps) {
  // The change is applied to the line that `edit` hands in, not to the one this draw was made
  // from. The stepper, the typed number and "Receive all" share this path. With 10 ordered and 4
  // received earlier, "Receive all 6" sets the count to 6.
  const count = (quantity: number) => edit(line, (held) => withReceived(held, quantity));
  return (
    <>
      <View style={cardStyles.row}>
        <View style={cardStyles.texts}>
          <Text style={cardStyles.detail}>Expected</Text>
          <Text style={cardStyles.title}>{`${line.remaining} ${line.unit ?? ''}`}</Text>
          {line.previouslyReceived > 0 && (
            <Text
              style={[cardStyles.detail, { color: TEAL }]}
            >{`${line.previouslyReceived} already received`}</Text>
          )}
        </View>
        <Counter name={`Received of ${line.name}`} value={line.received} hold={hold} onChange={count} />
      </View>
      <View style={cardStyles.row}>
        <Text style={[cardStyles.detail, cardStyles.fill]}>{line.unit && `Unit: ${line.unit}`}</Text>
        <Button
          size="sm"
          variant="ghost"
          title={`Receive all ${line.remaining}`}
          onPress={() => count(line.remaining)}
        />
      </View>
    </>
  );
}

export function ScanFooter({ wizard }: StepProps) {
  // Two separate checks hold the button back. A total of 0 gives a hint, which disables it. An
  // unreadable field counts as 0 but may hide behind other lines: 10, 10 and "1o" still total 20,
  // so `unreadable` has to disable it too.
  const { received, remaining } = totalsOf(wizard.lines);
  return (
    <>
      <View style={[cardStyles.row, { paddingBottom: 8 }]}>
        <Text style={[cardStyles.title, cardStyles.fill]}>{`Total Received ${received} / ${remaining}`}</Text>
        <Text
          style={[cardStyles.title, { color: DEEP_AMBER }]}
        >{`Pending ${leftOver(remaining, received)}`}</Text>
      </View>
      <NextButton
        title="VERIFY ITEMS"
        icon="arrow-forward"
        hint={!received && 'Count at least one received quantity'}
        disabled={wizard.numbers.unreadable}
        onPress={wizard.verify}
      />
    </>
  );
}
