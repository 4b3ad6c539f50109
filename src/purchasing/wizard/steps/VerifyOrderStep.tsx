/*
 * Sums up an order before its goods are counted: how many lines and pieces have come, which
 * warehouse receives them and what evidence is asked for. The figures are worked out from
 * `wizard.lines` on each draw. The warehouse choice is the one thing written back, and the footer
 * reads it from the same wizard to decide whether the user may continue.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Text, View } from 'react-native';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { cardStyles } from '@/ui/cards/cardStyles';
import { IconFact } from '@/ui/cards/IconFact';
import { DEEP_AMBER, DEEP_GREEN, DEEP_RED, SLATE } from '@/ui/cards/inks';
import { Panel } from '@/ui/cards/Panel';
import { ChoiceChips } from '@/ui/fields/ChoiceChips';
import type { IconName } from '@/ui/iconName';
import { Button } from '@/ui/kit';
import { Counters, FactRows } from '../../facts';
import { leftOver, quantityOf } from '../../quantities';
import { NextButton, NO_EVIDENCE, type StepProps } from './stepPieces';

/**
 * Kinds without an entry get the pencil icon where this is read. The `Record<string, …>` type
 * doesn't show that a lookup can come back undefined.
 */
const KIND_ICONS: Record<string, IconName> = { photo: 'camera-outline', document: 'document-text-outline' };

/** The order, and what earlier receipts have brought of it. */
export function VerifyOrderStep({ wizard }: StepProps) {
  const { data, lines, requirements } = wizard;
  const leave = useLeaveScreen();
  // Counts lines, not pieces. A line with nothing ordered has nothing remaining either, so without
  // the first condition it would pass as complete. Lines that ordered 10, 2 and 0 with 0, 2 and 0
  // remaining give 1 complete and 2 pending.
  const complete = lines.filter((line) => line.orderedQty > 0 && !line.remaining).length;
  // Also a number of lines: 12 received of 10 and 3 of 2 read "2 over-received", not 3 pieces. A
  // line that got exactly what was ordered isn't included.
  const over = lines.filter((line) => line.previouslyReceived > line.orderedQty).length;
  const ordered = quantityOf(lines, (line) => line.orderedQty);
  // Takes `previouslyReceived` rather than `received`, so what has been counted in the current
  // draft doesn't show up in this summary.
  const received = quantityOf(lines, (line) => line.previouslyReceived);
  return (
    <>
      <Panel>
        <View style={cardStyles.row}>
          <View style={cardStyles.texts}>
            <Text style={cardStyles.caption}>PO #</Text>
            <Text style={cardStyles.title}>{data.poNumber ?? 'No PO number'}</Text>
            <Text style={cardStyles.detail}>{data.supplierName ?? 'No supplier linked to this PO'}</Text>
          </View>
          <Button size="sm" variant="secondary" title="Change" onPress={leave} />
        </View>
      </Panel>
      <Panel caption="EXPECTED VS RECEIVED">
        <Counters
          of={[
            ['Expected Items', lines.length],
            ['Received Items', complete],
            ['Pending', lines.length - complete, lines.length > complete && DEEP_AMBER],
          ]}
        />
      </Panel>
      <Panel caption="ITEMS SUMMARY">
        <FactRows
          of={[
            ['Total Quantity', ordered],
            ['Received Quantity', received],
            ['Pending Quantity', leftOver(ordered, received)],
            over ? ['Discrepancy', `${over} over-received`, DEEP_RED] : ['Discrepancy', 'None', SLATE],
          ]}
        />
      </Panel>
      <Panel caption="RECEIVING WAREHOUSE">
        <Warehouse wizard={wizard} />
      </Panel>
      <Panel caption="REQUIRED EVIDENCE">
        {!requirements.length && <Text style={cardStyles.detail}>{NO_EVIDENCE}</Text>}
        {requirements.map(({ kind, label, required }) => (
          <View key={kind + label} style={cardStyles.row}>
            <Ionicons
              name={KIND_ICONS[kind] ?? 'pencil-outline'}
              size={18}
              color={required ? DEEP_GREEN : SLATE}
            />
            <Text style={[cardStyles.text, cardStyles.fill]}>{label}</Text>
            <Text style={[cardStyles.caption, required && { color: DEEP_GREEN }]}>
              {required ? 'Required' : 'Optional'}
            </Text>
          </View>
        ))}
      </Panel>
    </>
  );
}

/** The warehouse that receives the goods. It can't be changed once the draft receipt has been created. */
function Warehouse({ wizard: { data, grn, warehouseId, setWarehouseId } }: StepProps) {
  // A warehouse that is already set comes first, so such an order never reaches the chips or the
  // message about missing warehouses. Only the receipt carries a name; a warehouse known from the
  // order alone gets the general text.
  if (grn?.warehouse_id || data.poWarehouseId) {
    return (
      <IconFact icon="business-outline" color={DEEP_GREEN}>
        {grn?.warehouse?.name ?? 'Warehouse set on the purchase order'}
      </IconFact>
    );
  }
  if (!data.warehouses.length) {
    return (
      <Text style={cardStyles.detail}>
        This PO has no warehouse and no active warehouse exists for this company — create one on web before
        receiving.
      </Text>
    );
  }
  // The chips select by id and show the name, so two warehouses of the same name stay separate
  // choices.
  const options = data.warehouses.map(({ id, name }) => ({ value: id, label: name }));
  return <ChoiceChips options={options} selected={warehouseId} onSelect={setWarehouseId} />;
}

/**
 * An order without lines is reported before a missing warehouse, since choosing one wouldn't help
 * there. Once there are lines and a warehouse, the hint is false and the button is enabled. The
 * arrow function calls `start` without arguments, whatever the button passes to `onPress`.
 */
export const VerifyOrderFooter = ({ wizard: { lines, warehouseId, starting, start } }: StepProps) => (
  <NextButton
    title="CONTINUE"
    hint={
      lines.length
        ? !warehouseId && 'Select a receiving warehouse to continue'
        : 'This purchase order has no items to receive'
    }
    busy={starting}
    onPress={() => start()}
  />
);
