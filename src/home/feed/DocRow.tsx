/*
 * Draws one document as a row with an avatar, a name, a line of details and a coloured state
 * label. Texts come from `feedJourney`, while the colours are looked up here from the document's
 * state. A purchase order gets a second line, where `OrderSteps` turns that same state into three
 * progress marks.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Fragment } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Avatar } from '@/ui/cards/Avatar';
import { Line } from '../feedKit';
import { feedColors, feedLayout, feedText } from '../feedTheme';
import { documentMeta, documentName, type JourneyDocument } from './feedJourney';

/**
 * The first entry that lists the state wins, so a state should stand in one entry only. Matching
 * is exact, including case: "Paid" is green, "paid" would get the neutral look.
 */
const STATE_LOOKS = [
  {
    states: ['Billed', 'Paid', 'Delivered', 'Received'],
    backgroundColor: 'rgba(52,168,120,0.22)',
    color: '#5BD6A0',
  },
  { states: ['Partial', 'Visited'], backgroundColor: 'rgba(59,130,246,0.22)', color: '#7DB2FF' },
  { states: ['Ordered', 'Unpaid', 'Scheduled'], backgroundColor: 'rgba(217,142,42,0.22)', color: '#E9B063' },
  { states: ['Cancelled'], backgroundColor: 'rgba(220,90,90,0.20)', color: '#F08E8E' },
];
/**
 * Taken by any state not listed above, such as "Draft", so that a new state still gets a readable
 * label.
 */
const OTHER_STATE = { backgroundColor: 'rgba(255,255,255,0.10)', color: feedColors.textSecondary };

/**
 * `kind` is the kind of the journey, not of the document; it decides whether the details name the
 * party.
 */
export function DocRow({ doc, kind }: { doc: JourneyDocument; kind: string }) {
  const name = documentName(doc);
  const { backgroundColor, color } =
    STATE_LOOKS.find(({ states }) => states.includes(doc.state)) ?? OTHER_STATE;
  return (
    <View style={styles.document}>
      <View style={feedLayout.row}>
        <Avatar name={doc.party_name || name} size={36} rounded={10} />
        <View style={feedLayout.fill}>
          <Line style={feedText.strong}>{name}</Line>
          <Line lines={2} style={feedText.muted}>
            {documentMeta(doc, kind)}
          </Line>
        </View>
        <Line style={[styles.state, { backgroundColor, color }]}>{doc.state}</Line>
      </View>
      {doc.doc_kind === 'purchase_order' && <OrderSteps state={doc.state} />}
    </View>
  );
}

/**
 * Progress is worked out from the current state alone, not from a history. "Received" lights the
 * first two steps, "Billed" all three, and "Partial" just the first.
 */
function OrderSteps({ state }: { state: string }) {
  // Key order is drawing order, because `Object.entries` keeps the order in which string keys were
  // written.
  const steps = {
    Ordered: state !== 'Draft',
    Received: state === 'Received' || state === 'Billed',
    Billed: state === 'Billed',
  };
  return (
    <View style={styles.steps}>
      {Object.entries(steps).map(([label, lit]) => {
        // The line after a step takes that step's colour, so the lit part ends with the line
        // leading out of the last lit step. The final step has no line.
        const color = lit ? feedColors.accent : feedColors.textMuted;
        return (
          <Fragment key={label}>
            <Ionicons name={lit ? 'checkmark-circle' : 'ellipse-outline'} size={13} color={color} />
            <Text style={{ fontSize: 10.5, color }}>{label}</Text>
            {label !== 'Billed' && <View style={[styles.link, { backgroundColor: color }]} />}
          </Fragment>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  document: { gap: 4 },
  state: { paddingHorizontal: 9, paddingVertical: 4, borderRadius: 10, fontSize: 11, fontWeight: '700' },
  steps: { flexDirection: 'row', alignItems: 'center', gap: 4, marginLeft: 44 },
  link: { flex: 1, height: 1 },
});
